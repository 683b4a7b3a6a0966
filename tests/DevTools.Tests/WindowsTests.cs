using System.Linq;
using System.Text.RegularExpressions;
using DevTools.Gallery;
using Engine;
using Game.Tests;
using Game.Ui;
using Services.Network;
using SVCore;

namespace DevTools.Tests;

/// <summary>All windows over the main menu.</summary>
public sealed partial class WindowsTests : StartedGameTest
{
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

    static IEnumerable<string> WordsWithoutKey() => CoreHub.ContextManager.Root2D.GetAllInChildren<Text>()
        .Where(static text => text.IsActiveAndEnabled && text.Content.Any(char.IsLetter) && !text.Content.Contains('#') && !IsName(text.Content)).Select(static text => $"{text.SceneObject.Path}: {text.Content}");

    /// <summary>The own name of a network or a language.</summary>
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
