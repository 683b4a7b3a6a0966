using System.Linq;
using System.Text.RegularExpressions;
using DevTools.Gallery;
using Engine;
using Game.Background;
using Game.Config;
using Game.Tests;
using Game.Ui;
using Services.Network;
using SVCore;

namespace DevTools.Tests;

/// <summary>All windows over the main menu.</summary>
public sealed partial class WindowsTests : StartedGameTest
{
    const float SmallestReadable = 20;   // units of 1080 in the height of the screen

    [Fact]
    public void A_window_that_was_open_before_speaks_the_new_language_everywhere()
    {
        var windows = WindowsPage.FindWindows();
        var expected = Array.ConvertAll(windows, static window => Read(window, "de"));
        var changed = Array.ConvertAll(windows, static window => Read(window, "en"));
        Assert.All(windows.Index(), window => Assert.Equal(expected[window.Index], changed[window.Index]));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_window_says_the_same_after_the_game_has_restarted_from_inside_it()
    {
        foreach (var window in WindowsPage.FindWindows())
        {
            var expected = Read(window, "de");
            Open(window);
            CoreHub.States.RestartGame();
            WaitForStart();
            WindowsPage.FindWindows();
            Assert.Equal(expected, Read(window, "de"));
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nothing_in_a_window_is_out_of_reach_for_translators()
    {
        Texts.ShowsKeys = true;
        List<string> found = [];
        foreach (var window in WindowsPage.FindWindows())
        {
            Open(window);
            found.AddRange(WordsWithoutKey().Select(text => $"{window.Name}: {text}"));
            CoreHub.States.SwitchToMainMenu();
            WaitFor<MainMenuState>();
        }
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    [Fact]
    public void Every_text_has_room_in_its_window_in_all_languages()
    {
        SortedSet<string> found = [];
        foreach (var window in WindowsPage.FindWindows())
        {
            Open(window);
            foreach (var language in Texts.Locales)
            {
                Texts.Select(language.Code);
                GameLoop.Play(0.3);
                found.UnionWith(TextsWithoutRoom().Select(text => $"{window.Name} {language.Code}: {text}"));
            }
            CoreHub.States.SwitchToMainMenu();
            WaitFor<MainMenuState>();
        }
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    /// <summary>Names that stand beside each other: a smaller one would look like a mistake.</summary>
    [Fact]
    public void Names_in_a_list_are_written_in_one_size_in_all_languages()
    {
        SortedSet<string> found = [];
        var restaurants = CoreHub.ContextManager.Get<DatabasesContext>().RestaurantDB;
        var upgrades = restaurants.SelectMany(static one => one.EnhancementsDB).Select(static upgrade => upgrade.GetLevel(0).LocalizedName);
        var boosts = new[] { "Velocity", "Price", "Timers", "Patience" }.Select(static boost => new LocalizedString("UI", "Boost/" + boost));
        foreach (var (template, names) in new[] { ("upgrades/tab", upgrades.ToArray()), ("level/boost", boosts.ToArray()) })
        {
            var text = Assets.Template("templates/" + template)!.Copy().Find("Name")!.Get<Text>()!;
            foreach (var language in Texts.Locales)
            {
                Texts.Select(language.Code);
                foreach (var name in names)
                {
                    text.Content = name.Get();
                    if (text.UsedSize < text.FontSize)
                        found.Add($"{template} {language.Code}: {text.Content} ({text.UsedSize:0.0} of {text.FontSize:0})");
                }
            }
        }
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    /// <summary>Texts that stand out of their place, or that had to become too small for it.</summary>
    static IEnumerable<string> TextsWithoutRoom()
    {
        foreach (var text in CoreHub.ContextManager.Root2D.GetAllInChildren<Text>())
        {
            if (!text.IsActiveAndEnabled || text.Content == "" || text.Vertices.Length == 0)
                continue;
            var (place, corners) = (text.Area.Rect, text.Vertices.ToArray());
            var over = Math.Max(Math.Max(place.X - corners.Min(static c => c.X), corners.Max(static c => c.X) - place.XMax),
                Math.Max(place.Y - corners.Min(static c => c.Y), corners.Max(static c => c.Y) - place.YMax));
            if (over > text.UsedSize * 0.25f || text.UsedSize < Math.Min(text.FontSize, SmallestReadable))
                yield return $"{text.Content} ({text.UsedSize:0} of {text.FontSize:0}, {over:0} too long) {text.SceneObject.Path}";
        }
    }

    static IEnumerable<string> WordsWithoutKey() => CoreHub.ContextManager.Root2D.GetAllInChildren<Text>()
        .Where(static text => text.IsActiveAndEnabled && text.Content.Any(char.IsLetter) && !text.Content.Contains('#') && !IsName(text.Content)).Select(static text => $"{text.SceneObject.Path}: {text.Content}");

    /// <summary>True for the own name of a network or a language.</summary>
    static bool IsName(string text) => Texts.Locales.Any(language => LocalizationKeys.GetLocaleDisplayName(language) == text) || Enum.GetNames<SocialNetwork>().Any(network => network.StartsWith(text, StringComparison.Ordinal));

    /// <summary>What stands in the window when it is opened again after another language has been chosen.</summary>
    static string[] Read(BaseState window, string before)
    {
        Texts.Select(before);
        Open(window);
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        Texts.Select("de");
        Open(window);
        string[] words = [.. CoreHub.ContextManager.Root2D.GetAllInChildren<Text>().Where(static text => text.IsActiveAndEnabled).Select(static text => Number().Replace(text.Content, "0")).Distinct()];
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        return words;
    }

    static void Open(BaseState window)
    {
        CoreHub.GameScheduler.Clear();
        WindowsPage.Prepare(window);
        CoreHub.States.Switch(window, addToStack: true);
        GameLoop.Play(2);
    }

    [GeneratedRegex(@"\d[\d ]*")]
    private static partial Regex Number();
}
