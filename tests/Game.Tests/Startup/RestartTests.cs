using System.Linq;
using System.Runtime.CompilerServices;
using Engine;
using Game.Clients;
using Game.Level;
using Game.Ui;
using Game.World;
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
    public void Each_start_tells_only_how_long_its_own_steps_took()
    {
        var told = new List<string[]>();
        using var listening = GameEvents.Running!.OnLoadingComplete.AddListener(
            loading => told.Add([.. loading.Steps.Select(static step => step.Name)]));
        for (var i = 0; i < 2; i++)
        {
            CoreHub.States.RestartGame();
            WaitFor<MainMenuState>();
        }
        Assert.Equal(told[0], told[1]);
        Assert.Equal(told[0].Distinct(), told[0]);
    }

    [Fact]
    public void A_level_that_is_over_leaves_nothing_behind()
    {
        var seen = new List<WeakReference>();
        for (var i = 0; i < 5; i++)
        {
            CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(1, 14));   // with boosts
            CoreHub.States.Open<LevelState>();
            WaitFor<LevelState>();
            seen.Add(Topbar());
            CoreHub.States.SwitchToMainMenu();
            WaitFor<MainMenuState>();
        }
        AssertForgotten(seen);
    }

    [Fact]
    public void A_restaurant_that_was_left_is_forgotten_with_its_templates()
    {
        var (rooms, templates) = (new List<WeakReference>(), new List<WeakReference>());
        for (var restaurant = 2; restaurant <= 6; restaurant++)   // the menu still knows the first one
        {
            var opening = Window<RestaurantPreviewContext>().LoadRestaurantPreviewAsync(restaurant);
            for (var i = 0; i < 300 && !opening.IsCompleted; i++)
                GameLoop.Play(0.1);
            Assert.Equal(restaurant, Window<RestaurantContext>().Number);
            rooms.Add(Room());
            templates.Add(Template());
        }
        AssertForgotten(rooms);
        AssertForgotten(templates);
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

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Room() => new(Window<RestaurantContext>().View);

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Template() => new(Assets.Template(Window<RestaurantContext>().Config!.TemplateKey));

    /// <summary>All objects that outlive the café, and all roots. The bubbles of guests are made when their figures are there, for which the menu does not wait.</summary>
    static string Standing()
    {
        for (var i = 0; i < 100 && !AreFiguresThere(); i++)
            GameLoop.Play(0.1);
        Assert.True(AreFiguresThere());
        return string.Join("\n", CoreHub.Core.GetAllInChildren<Transform>(includeInactive: true).Concat(Scenes.Roots.Select(r => r.Transform))
            .Select(t => t.SceneObject.Path).Order());
    }

    static bool AreFiguresThere() => Window<GameSessionContext>().Clients is ClientSpawner { IsReady: true };
}
