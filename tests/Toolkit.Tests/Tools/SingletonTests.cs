/*
 * Checks the life of singletons: made on first use, cleaned up, replaced, kept across scenes and
 * refused after quitting. Manager notes its set-up and clean-up in Heard, so the history of each
 * instance can be read from it. LastingManager carries the two marker interfaces that let it
 * outlive a scene and the end of the game, BrokenManager fails in its set-up, and Asker provokes a
 * request in the middle of waking.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class SingletonTests : ToolkitTest
{
    [Fact]
    public void A_manager_is_made_once_and_reaches_itself_while_it_is_set_up()
    {
        Assert.False(Manager.HasInstance);

        var manager = Manager.Instance;

        Assert.Same(manager, Manager.Instance);
        Assert.Equal("Utils[TEMP]/Manager", manager.SceneObject.Path);
        Assert.Equal(["set up"], manager.Heard);
    }

    [Fact]
    public void A_second_one_destroys_itself()
    {
        var manager = Manager.Instance;
        var second = new SceneObject("Second").Add<Manager>();

        GameLoop.Tick(0.02);

        Assert.Same(manager, Manager.Instance);
        Assert.True(second.SceneObject.IsDestroyed);
        Assert.Empty(second.Heard);
        // Initialization writes to Instance.Heard, so a set-up wrongly run by the second one would
        // show up here as a second entry and not in its own list.
        Assert.Equal(["set up"], manager.Heard);
    }

    [Fact]
    public void A_destroyed_one_is_cleaned_up_and_made_anew()
    {
        var first = Manager.Instance;
        first.SceneObject.DestroyNow();

        // HasInstance only looks and creates nothing, so it has to be asked before Instance makes
        // a new manager.
        Assert.False(Manager.HasInstance);
        Assert.Equal(["set up", "clean up"], first.Heard);
        Assert.NotSame(first, Manager.Instance);
        Assert.Equal(["set up"], Manager.Instance.Heard);
    }

    [Fact]
    public void Only_those_that_are_to_survive_outlive_the_scene()
    {
        var lasting = LastingManager.Instance;
        var passing = Manager.Instance;

        Scenes.Load("Next");

        Assert.Same(lasting, LastingManager.Instance);
        Assert.Equal("Utils/LastingManager", lasting.SceneObject.Path);
        Assert.True(passing.IsDestroyed);
        Assert.NotSame(passing, Manager.Instance);
    }

    [Fact]
    public void One_that_waits_in_a_scene_is_replaced_with_a_warning()
    {
        // The first message opens the log; clearing afterwards leaves only the warning for the
        // last assertion.
        Prod.Log("start");
        Logged.Clear();
        // Asks for the manager while the object wakes, before the manager that sits on it has woken.
        var scene = new SceneObject("Scene");
        // Keeps the components asleep until both are added. On waking, Asker comes first and
        // forces a new manager, so the waiting one finds the place taken and destroys itself.
        scene.SetActive(false);
        scene.Add<Asker>();
        var waiting = scene.Add<Manager>();

        scene.SetActive(true);
        GameLoop.Tick(0.02);

        Assert.NotSame(waiting, Manager.Instance);
        Assert.True(waiting.IsDestroyed);
        Assert.Equal(["Singleton> Force creating Manager"], Texts);
    }

    [Fact]
    public void Once_the_game_ends_there_is_none_but_those_marked_for_it()
    {
        _ = Manager.Instance;
        var lasting = LastingManager.Instance;

        App.Quit();

        // After quitting, Instance gives null instead of making a new manager;
        // IAlwaysAccessibleOnQuit exempts LastingManager.
        Assert.Null(Manager.Instance);
        Assert.False(Manager.HasInstance);
        Assert.Same(lasting, LastingManager.Instance);
        Assert.True(LastingManager.HasInstance);
    }

    [Fact]
    public void A_failing_set_up_is_logged_once()
    {
        // The exception from Initialization is logged and not passed on. The instance stays in
        // place, so the second access does not repeat the set-up.
        var broken = BrokenManager.Instance;

        Assert.Same(broken, BrokenManager.Instance);
        Assert.Single(Texts, text => text == "InvalidOperationException: broken");
    }

    [Fact]
    public void A_plain_singleton_starts_anew_with_the_game()
    {
        Assert.False(Singleton<List<int>>.HasInstance);
        var first = Singleton<List<int>>.Instance;
        Assert.Same(first, Singleton<List<int>>.Instance);

        // The reset drops the instance, so the next access builds another list.
        GameLoop.Reset();

        Assert.NotSame(first, Singleton<List<int>>.Instance);
    }

    sealed class Manager : BehaviourSingleton<Manager>
    {
        public readonly List<string> Heard = [];

        /// <summary>
        /// Goes through Instance on purpose: the instance must already be registered while its
        /// set-up runs.
        /// </summary>
        protected override void Initialization() => Instance.Heard.Add("set up");

        protected override void Finalization() => Heard.Add("clean up");
    }

    sealed class LastingManager : BehaviourSingleton<LastingManager>, IKeepAliveBehaviourSingleton, IAlwaysAccessibleOnQuit;

    sealed class BrokenManager : BehaviourSingleton<BrokenManager>
    {
        protected override void Initialization() => throw new InvalidOperationException("broken");
    }

    sealed class Asker : Behaviour
    {
        protected override void OnWake() => _ = Manager.Instance;
    }
}
