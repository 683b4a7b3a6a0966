/*
 * Checks states that are built from a record over several frames: when they are built, made ready,
 * cleaned up and built again. Small state classes write each step into the shared list _told, and
 * the cases compare that list after switching states and playing frames. A record has to be set
 * with SetStateData before its state is entered, otherwise an error is reported and nothing is
 * built. The cases also watch IsBusy and InputEnabled, since a build that is broken off must not
 * leave the game locked.
 */
using System.Collections;
using System.Linq;
using System.Threading;
using Engine;
using SVCore;

namespace Framework.Tests.States;

public sealed class RestorableStateTests : GameTest
{
    /// <summary>
    /// Static because the state classes write to it without knowing the test instance; the
    /// constructor empties it before each case.
    /// </summary>
    static readonly List<string> _told = [];

    sealed class RestorableStart : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    sealed record Data(string Text) : IRestorableStateData;

    abstract class Restorable : BaseRestorableState
    {
        /// <summary>
        /// Takes three frames before it tells of the build, so a state that is left sooner leaves
        /// no "build" entry behind.
        /// </summary>
        protected override IEnumerator RestoreData()
        {
            for (var i = 0; i < 3; i++)
                yield return null;
            _told.Add($"build {((Data)RawData!).Text}");
            yield return base.RestoreData();
        }

        protected override void CleanUpData()
        {
            _told.Add($"clean {((Data)RawData!).Text}");
            base.CleanUpData();
        }

        protected override void OnEnableState() => _told.Add("ready");
    }

    sealed class Hidden : Restorable;

    sealed class Level : Restorable
    {
        /// <summary>
        /// What is built stays while states of the same stateType follow: going to OtherLevel keeps
        /// it, going to OtherMenu takes it down.
        /// </summary>
        protected override DataCleanupMode DataCleanupMode => DataCleanupMode.OnGroupChange;
    }

    /// <summary>Builds in steps of its own and in a task.</summary>
    sealed class Slow : BaseRestorableState
    {
        /// <summary>
        /// Even with Never, a build that is broken off is cleaned up, as the cases that leave this
        /// state early expect.
        /// </summary>
        protected override DataCleanupMode DataCleanupMode => DataCleanupMode.Never;

        protected override IEnumerator RestoreData()
        {
            // The task runs beside the walls and nobody awaits it here. The token ends it when the
            // state is left; without it "furnished" could turn up in the list after the clean-up.
            Furnish(GetOnDeactivateCancellationToken()).Forget();
            yield return BuildWalls();
            _told.Add("built");
            yield return base.RestoreData();
        }

        /// <summary>
        /// One wall per frame, ten in all, so that a case can leave in the middle and count how far
        /// the build had come.
        /// </summary>
        static IEnumerator BuildWalls()
        {
            for (var i = 0; i < 10; i++)
            {
                _told.Add("wall");
                yield return null;
            }
        }

        static async Task Furnish(CancellationToken token)
        {
            await Wait.Frames(10, token);
            _told.Add("furnished");
        }

        protected override void OnEnableState() => _told.Add("ready");

        protected override void CleanUpData()
        {
            _told.Add("clean");
            base.CleanUpData();
        }
    }

    sealed class UIDoorContext : BaseUIContext;

    /// <summary>A state whose window opens while it is built.</summary>
    sealed class Windowed : Restorable
    {
        protected override void OnActivate()
        {
            base.OnActivate();
            Activate<UIDoorContext>();
        }
    }

    sealed class OtherLevel : BaseState;

    sealed class Dialog : BaseState;

    sealed class OtherMenu : BaseState;

    /// <summary>
    /// The stateType decides which states form a group. Dialog falls to the empty default, and
    /// going to it leaves a finished Hidden standing.
    /// </summary>
    protected override string AttributesOf(Type state) => state.Name switch
    {
        nameof(Level) or nameof(OtherLevel) => "stateType=\"Level\"",
        nameof(Hidden) or nameof(OtherMenu) => "stateType=\"Menu\"",
        _ => "",
    };

    static StatesManager States => CoreHub.States;

    /// <summary>
    /// The list is emptied before the game starts, so it holds only what the present case causes.
    /// </summary>
    public RestorableStateTests()
    {
        _told.Clear();
        WriteWindow<UIDoorContext>();
        StartGame(typeof(RestorableStart), typeof(OtherMenu), typeof(Hidden), typeof(Level), typeof(OtherLevel), typeof(Dialog), typeof(Slow), typeof(Windowed));
    }

    /// <summary>
    /// Stacks the state, so that GoBack can return to it later, and leaves twenty frames for a
    /// build that needs about three.
    /// </summary>
    static void Enter<T>() where T : BaseState
    {
        States.Switch<T>(addToStack: true);
        PlayFrames(20);
        Assert.IsType<T>(States.Current);
    }

    [Fact]
    public void A_state_is_built_from_its_record_with_input_locked_until_it_is_ready()
    {
        States.SetStateData<Hidden>(new Data("one"));
        States.Switch<Hidden>();
        PlayFrames(3);
        // After three frames the build is still under way, which is when the state must count as
        // busy and input must be locked.
        Assert.Equal((true, false), (States.IsBusy, CoreHub.Input.InputEnabled));
        PlayFrames(20);
        Assert.Equal(["build one", "ready"], _told);
        Assert.Equal((false, true, "Main"), (States.IsBusy, CoreHub.Input.InputEnabled, Scenes.ActiveName));
    }

    [Fact]
    public void Input_is_free_again_when_the_state_is_left_before_it_was_ready()
    {
        States.SetStateData<Hidden>(new Data("one"));
        States.Switch<Hidden>();
        PlayFrames(3);
        States.Switch<OtherMenu>();
        PlayFrames(20);
        Assert.True(CoreHub.Input.InputEnabled);
        Assert.IsType<OtherMenu>(States.Current);
    }

    [Theory]
    [InlineData("another state")]
    [InlineData("asked for before")]
    [InlineData("dialog")]
    [InlineData("restart")]
    public void A_state_that_is_left_while_it_is_built_gives_up_and_is_built_anew_later(string way)
    {
        States.SetStateData<Slow>(new Data("one"));
        if (way == "asked for before")
            CoreHub.Events.OnGameStateBeginSwitch.AddListener(() =>
        {
            States.Switch<OtherMenu>();   // while the change to the slow state is still under way
            return true;
        });
        States.Switch<Slow>();
        // Waits until three walls stand, well short of ten, and gives up early if Slow is not the
        // current state.
        for (var i = 0; i < 30 && _told.Count < 3 && States.Current is Slow; i++)
            PlayFrames(1);
        if (way == "restart")
            States.RestartGame();
        else if (way == "dialog")
            States.Switch<Dialog>();
        else if (way == "another state")
            States.Switch<OtherMenu>();
        // Counted right after leaving: if three walls stood, exactly three and one "clean" may be
        // in the list thirty frames later. Any further wall would mean that the old build went on.
        var walls = _told.Count(t => t == "wall");
        PlayFrames(30);
        Assert.Equal(way == "asked for before" ? [] : [.. Enumerable.Repeat("wall", walls), "clean"], _told);
        Assert.Equal((false, true), (States.IsBusy, CoreHub.Input.InputEnabled));

        _told.Clear();
        // No record is set a second time; the first one has to outlast the broken build.
        Enter<Slow>();
        PlayFrames(20);
        // Sorted by name, because walls and task run side by side and their order is not what is
        // checked. The expected list is alphabetical, not the sequence of events.
        Assert.Equal(["built", "furnished", "ready"], _told.Where(t => t != "wall").Order());
    }

    [Fact]
    public void A_dialog_over_the_state_keeps_it_and_another_menu_takes_it_down()
    {
        States.SetStateData<Hidden>(new Data("one"));
        Enter<Hidden>();
        _told.Clear();
        Enter<Dialog>();
        States.GoBack();
        PlayFrames(20);
        // Coming back from the dialog makes the state ready again without building it, so there is
        // no "build one" here.
        Assert.Equal(["ready"], _told);

        Enter<OtherMenu>();
        Assert.Equal(["ready", "clean one"], _told);
        // Once cleaned up, the state is built again from the record it still has.
        States.GoBack();
        PlayFrames(20);
        Assert.Equal(["ready", "clean one", "build one", "ready"], _told);
    }

    [Fact]
    public void A_level_stays_built_as_long_as_levels_follow()
    {
        States.SetStateData<Level>(new Data("1-1"));
        Enter<Level>();
        _told.Clear();
        Enter<OtherLevel>();
        Assert.Empty(_told);
        Enter<OtherMenu>();
        Assert.Equal(["clean 1-1"], _told);
    }

    [Fact]
    public void A_new_record_takes_down_what_the_old_one_had_built()
    {
        States.SetStateData<Hidden>(new Data("one"));
        Enter<Hidden>();
        // The clean-up must run while the old record is still in place, which is why the entry
        // says "one" and not "two".
        States.SetStateData<Hidden>(new Data("two"));
        Assert.Equal("clean one", _told[^1]);
    }

    [Fact]
    public void A_state_begins_anew_by_leaving_itself_for_a_moment()
    {
        States.SetStateData<Hidden>(new Data("one"));
        Enter<Hidden>();
        _told.Clear();
        States.Get<Hidden>().Restart();
        PlayFrames(40);
        Assert.Equal(["clean one", "build one", "ready"], _told);
        Assert.IsType<Hidden>(States.Current);
    }

    /// <summary>
    /// Both frame counts lie below the three that a build needs, so the first build is broken off
    /// unseen and only the second one tells.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    [InlineData(2, false)]
    public void A_state_can_begin_anew_before_it_was_ready(int frames, bool isStacked)
    {
        States.SetStateData<Hidden>(new Data("one"));
        States.Switch<Hidden>(isStacked);
        PlayFrames(frames);
        States.Get<Hidden>().Restart();
        PlayFrames(40);
        Assert.IsType<Hidden>(States.Current);
        Assert.Equal(["build one", "ready"], _told);
        // The start state counts as 1 and a stacked Hidden makes 2. Restarting must neither stack
        // it twice nor drop it.
        Assert.Equal((isStacked ? 2 : 1, true), (States.StackSize, CoreHub.Input.InputEnabled));
    }

    [Fact]
    public void Who_turns_back_while_the_windows_still_open_finds_the_state_ready()
    {
        States.SetStateData<Windowed>(new Data("one"));
        States.Switch<Windowed>();
        // Two frames are too few to finish the build, so the state is left and entered again half
        // done. It must still be built and made ready only once.
        PlayFrames(2);
        States.Switch<OtherMenu>();
        States.Switch<Windowed>();
        PlayFrames(40);
        Assert.IsType<Windowed>(States.Current);
        Assert.Equal(["build one", "ready"], _told);
        Assert.Equal((false, true), (States.IsBusy, CoreHub.Input.InputEnabled));
    }

    [Fact]
    public void Without_a_record_there_is_nothing_to_enter_but_the_game_stays_usable()
    {
        // The switch itself goes through, as Enter checks the current state, but it reports an
        // error and builds nothing.
        Enter<Hidden>();
        Assert.Contains(Errors, e => e.Contains("You can not switch to restorable state with NULL data!"));
        // Without force, the state that is active now refuses to be destroyed and reports an
        // error.
        States.Get<Hidden>().ForceDestroyData(force: false);
        Assert.Contains(Errors, e => e.Contains("You can not clean up active restorable state! Exit first!"));
        Assert.True(CoreHub.Input.InputEnabled);
        Assert.False(States.IsBusy);
    }
}
