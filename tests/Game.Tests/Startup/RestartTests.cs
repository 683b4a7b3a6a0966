using System.Linq;
using System.Runtime.CompilerServices;
using Engine;
using Game.Level;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Startup;

public sealed class RestartTests : StartedGameTest
{
    [Fact]
    public void The_game_starts_without_a_word_of_complaint()
    {
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.True(CoreHub.ContextManager.Get<UIMainMenuContext>().IsVisible);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Started_ten_times_from_inside_itself_it_leaves_nothing_behind()
    {
        var first = Standing();
        var sessions = new List<WeakReference>();
        for (var i = 0; i < 10; i++)
        {
            sessions.Add(Session());
            CoreHub.States.RestartGame();
            WaitFor<MainMenuState>();
        }
        Assert.Equal(first, Standing());
        Assert.Empty(Errors);
        AssertForgotten(sessions);
    }

    [Fact]
    public void A_level_that_is_over_leaves_nothing_behind()
    {
        var seen = new List<WeakReference>();
        for (var i = 0; i < 5; i++)
        {
            CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(1, 14));   // with boosts
            CoreHub.States.Switch<LevelState>(addToStack: true);
            WaitFor<LevelState>();
            seen.Add(Topbar());
            CoreHub.States.SwitchToMainMenu();
            WaitFor<MainMenuState>();
        }
        AssertForgotten(seen);
    }

    /// <summary>The last ones may still be on somebody's lips; what is subscribed for good would hold them all.</summary>
    static void AssertForgotten(List<WeakReference> seen)
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.InRange(seen.Count(static one => one.IsAlive), 0, 1);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Session() => new(CoreHub.ContextManager.Get<GameSessionContext>().Session);

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Topbar() => new(CoreHub.ContextManager.Get<UIHUDTopbarContext>());

    /// <summary>All objects that outlive the café, and all roots.</summary>
    static string Standing() => string.Join("\n", CoreHub.Core.GetAllInChildren<Transform>(includeInactive: true).Concat(Scenes.Roots.Select(r => r.Transform))
        .Select(t => t.SceneObject.Path).Order());
}
