using System.Linq;
using Engine;
using Game.Level;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

/// <summary>How much comes between a player and his next level on days on which everything runs.</summary>
public sealed class QuietMenuTests : MenuEventTest
{
    static bool MayOpen => Window<GameSessionContext>().GameFeatures.IsEnabled(GameFeature.UIAutoWindows);

    /// <summary>Closes all windows that open by themselves, and tells which they were.</summary>
    static List<string> CloseAll()
    {
        var seen = new List<string>();
        for (var quiet = 0; quiet < 50; quiet++)
        {
            GameLoop.Play(0.1);
            if (CoreHub.States is not { IsBusy: false, Current: { } state } || state is MainMenuState)
                continue;
            quiet = 0;
            if (!seen.Contains(state.Name))
                seen.Add(state.Name);
            Press(Key.Escape);
        }
        return seen;
    }

    [Fact]
    public void Two_windows_open_by_themselves_and_the_others_after_the_next_level()
    {
        ComeOn("2030-06-10");
        var first = CloseAll();
        Assert.Equal(2, first.Count);
        CoreHub.States.Get<MainMenuState>().Restart();
        Assert.Empty(CloseAll());

        ComeBackToMenu();
        var second = CloseAll();
        Assert.NotEmpty(second);
        Assert.Empty(first.Intersect(second));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_game_that_begins_anew_shows_what_was_held_back()
    {
        ComeOn("2030-06-10");
        var first = CloseAll();
        Assert.False(MayOpen);
        CoreHub.States.RestartGame();
        var second = CloseAll();
        Assert.NotEmpty(second);
        Assert.Empty(first.Intersect(second));
    }

    [Fact]
    public void A_lesson_keeps_the_menu_quiet_whatever_else_is_allowed()
    {
        ComeOn("2030-06-10");
        CloseAll();
        using (Window<GameSessionContext>().GameFeatures.Lock(this, GameFeature.UIAutoWindows))
        {
            PassLevel();
            Assert.False(MayOpen);
        }
        Assert.True(MayOpen);
    }
}
