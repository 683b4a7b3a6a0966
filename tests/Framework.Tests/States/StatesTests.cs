/*
 * Checks how StatesManager changes from one state to another: the order of the steps, the stack,
 * delayers, restarts, and states that fail or lack something. The state classes write their steps
 * to the shared list _told, as "preload X", "+X" for activation and "-X" for deactivation. Without
 * delayers a switch is finished when the call returns, so many cases check at once; with delayers
 * or a restart they play frames first. Failures are collected in Errors instead of reaching the
 * caller.
 */
using System.Collections;
using System.Linq;
using System.Reactive.Disposables;
using SVCore;

namespace Framework.Tests.States;

public sealed class StatesTests : GameTest
{
    static readonly List<string> _told = [];
    /// <summary>
    /// Made by the start state and handed out by FindDay, so a restart replaces it and a case can
    /// set it to null to make it missing.
    /// </summary>
    static Day? _today;

    abstract class Told : BaseState
    {
        protected override void OnPreload() => _told.Add($"preload {Name}");

        protected override void OnActivate() => _told.Add($"+{Name}");

        protected override void OnDeactivate() => _told.Add($"-{Name}");
    }

    sealed class Start : Told, IStartState
    {
        /// <summary>
        /// Runs at each start, a restart included, so the Day differs from the one before.
        /// </summary>
        public Task StartGameAsync()
        {
            _today = new();
            return Task.CompletedTask;
        }
    }

    sealed class A : Told;

    sealed class B : Told;

    sealed class C : Told;

    /// <summary>Something that every start of the game makes anew.</summary>
    sealed class Day;

    sealed class Larder : BaseDataContext;

    /// <summary>Tells what it has when it begins.</summary>
    sealed class Cook : Told
    {
        /// <summary>
        /// Both fields must be filled before OnPreload runs, since FoundDay copies the value there.
        /// Filling them later would leave it null.
        /// </summary>
        [InjectMark] readonly Day _day = null!;
        [InjectMark] readonly Larder _larder = null!;

        public Day? FoundDay { get; private set; }

        public Larder Larder => _larder;

        protected override void OnPreload() => FoundDay = _day;
    }

    /// <summary>Fails in one of its steps.</summary>
    sealed class Broken : Told
    {
        /// <summary>
        /// Names the step that throws. It has to be set before the switch to Broken, because
        /// preloading already reads it.
        /// </summary>
        public static string Step = "";

        protected override void OnPreload() => Do("preload", base.OnPreload);

        protected override void OnActivate()
        {
            // Both are registered before the activation can fail, so there is something to dispose
            // of in each case. "clean" must be written even when the other one throws.
            OnDeactivateDisposables.Add(Disposable.Create(() => Do("dispose", () => { })));
            OnDeactivateDisposables.Add(Disposable.Create(() => _told.Add("clean")));
            Do("activate", base.OnActivate);
        }

        protected override void OnDeactivate() => Do("deactivate", base.OnDeactivate);

        /// <summary>
        /// Throws before the work is done, so the step that fails leaves no entry of its own in the
        /// list.
        /// </summary>
        static void Do(string step, Action work)
        {
            if (step == Step)
                throw new InvalidOperationException(step);
            work();
        }
    }

    static StatesManager States => CoreHub.States;

    public StatesTests()
    {
        _told.Clear();
        // The source reads _today at the time of asking, so it gives out the new Day after a
        // restart without being added again.
        Needs.AddSource(FindDay);
        StartGame(typeof(Start), typeof(A), typeof(B), typeof(C), typeof(Broken), typeof(Cook));
    }

    /// <summary>
    /// Null means that this source has nothing to offer; Larder is still found, through the context
    /// manager.
    /// </summary>
    static object? FindDay(Type type) => type == typeof(Day) ? _today : null;

    protected override string AttributesOf(Type state) => state == typeof(Cook) ? "stateType=\"Menu\"" : "";

    [Fact]
    public void A_state_has_what_it_needs_when_it_begins_after_a_restart_too()
    {
        var former = _today;
        CoreHub.ContextManager.Get<Larder>();   // loaded for the state before, and would go with it
        Enter();
        States.RestartGame();
        PlayFrames(5);
        Assert.NotSame(former, _today);
        Enter();

        void Enter()
        {
            States.Switch<Cook>();
            var cook = States.Get<Cook>();
            // No frame is played after the switch, so the state must have all it needs within the
            // call itself.
            Assert.Same(_today, cook.FoundDay);
            Assert.Same(CoreHub.ContextManager.Get<Larder>(), cook.Larder);
            Assert.Empty(Errors);
        }
    }

    [Fact]
    public void A_state_that_lacks_something_says_what_and_can_be_left()
    {
        _today = null;
        States.Switch<Cook>();
        // A missing need leads to exactly one error that names both the state and the type, and
        // the switch to A below still works.
        Assert.Contains("Cook needs Day", Errors.Single());
        States.Switch<A>();
        Assert.IsType<A>(States.Current);
    }

    [Theory]
    [InlineData("preload")]
    [InlineData("activate")]
    [InlineData("deactivate")]
    [InlineData("dispose")]
    public void A_state_that_fails_can_be_left_like_any_other(string step)
    {
        Broken.Step = step;
        States.Switch<Broken>();
        States.Switch<A>();
        // The list ends with "clean", "+A", so the entry before the last shows that the clean-up
        // ran before A began. Since only OnActivate registers it, a failing preload must not keep
        // the state from being activated.
        Assert.Equal(("A", "clean", false), (string.Join(", ", ActiveStates()), _told[^2], States.IsBusy));
        Assert.Contains(step, Errors.Single());
    }

    /// <summary>Who is told of a change may decide to begin from the start.</summary>
    [Theory]
    [InlineData("leaving")]
    [InlineData("arriving")]
    [InlineData("delayer")]
    public void A_restart_within_a_change_wins(string moment)
    {
        States.Switch<A>();
        if (moment == "leaving")
            CoreHub.Events.OnGameStateBeginSwitch.AddListener(e =>
        {
            // Only the way to B asks for a restart. Without this check the change to the start
            // state would set off the next restart.
            if (e.NewState is B)
                States.RestartGame();
        });
        else if (moment == "arriving")
            States.StateChanged += state =>
        {
            if (state is B)
                States.RestartGame();
        };
        else
            States.Delayers.Add(() =>
        {
            // A delayer is used up once it has run, so the restart does not call it again; null
            // means that there is nothing to wait for.
            States.RestartGame();
            return null;
        });
        States.Switch<B>();
        PlayFrames(5);
        Assert.Equal(("Start", false), (string.Join(", ", ActiveStates()), States.IsBusy));
    }

    [Fact]
    public void The_game_begins_in_its_start_state()
    {
        Assert.Empty(Errors);
        Assert.Equal(["preload Start", "+Start"], _told);
        Assert.IsType<Start>(States.Current);
        Assert.True(StatesManager.GameStarted);
        Assert.Equal(["Start"], ActiveStates());
    }

    /// <summary>
    /// Looks at the scene objects instead of Current, so a state that was left but not switched off
    /// would show up as well.
    /// </summary>
    static IEnumerable<string> ActiveStates() => States.States.Where(s => s.SceneObject.ActiveSelf).Select(s => s.Name);

    [Fact]
    public void A_switch_leaves_the_old_state_before_the_new_one_begins()
    {
        BaseState? reached = null;
        var events = new List<string>();
        CoreHub.Events.OnGameStateBeginSwitch.AddListener(e => events.Add($"{e.OldState!.Name} to {e.NewState.Name}"));
        CoreHub.Events.OnGameStateSwitched.AddListener(e => events.Add($"now {e.NewState.Name}"));
        _told.Clear();

        States.Switch<A>(callback: a => reached = a);

        // The new state is preloaded while the old one is still active; only then is the old one
        // left and the new one activated.
        Assert.Equal(["preload A", "-Start", "+A"], _told);
        Assert.Equal(["Start to A", "now A"], events);
        Assert.IsType<A>(reached);
        Assert.Equal(["A"], ActiveStates());
    }

    [Fact]
    public void Whoever_hears_of_a_switch_can_cause_the_next_one_and_everybody_hears_of_both()
    {
        // Must be added before the listener below, so that B is already reached when the second
        // listener first hears of A.
        CoreHub.Events.OnGameStateSwitched.AddListener(e =>
        {
            if (e.NewState is A)
                States.Switch<B>(callback: b => _told.Add($"reached {b.Name}"));
        });
        CoreHub.Events.OnGameStateSwitched.AddListener(e => _told.Add($"now {e.NewState.Name}"));
        _told.Clear();
        States.Switch<A>();
        // The inner switch runs to "+B" within the first listener. The news of it waits until
        // everybody has heard of A, and the callback comes last.
        Assert.Equal(["preload A", "-Start", "+A", "preload B", "-A", "+B", "now A", "now B", "reached B"], _told);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Going_back_leads_to_the_state_below_on_the_stack()
    {
        States.Switch<A>(addToStack: true);
        States.Switch<B>(addToStack: true);
        States.GoBack();
        Assert.IsType<A>(States.Current);
        // The start state is on the stack too: Start, A, B makes 3, and going back leaves 2.
        Assert.Equal(2, States.StackSize);
    }

    [Fact]
    public void Going_back_from_a_state_beside_the_stack_takes_nothing_off_it()
    {
        States.Switch<A>(addToStack: true);
        States.Switch<B>(addToStack: true);
        // C is entered without being stacked, so GoBack returns to B, the top of Start, A, B, and
        // the size stays 3.
        States.Switch<C>();
        States.GoBack();
        Assert.IsType<B>(States.Current);
        Assert.Equal(3, States.StackSize);
    }

    [Fact]
    public void A_state_that_is_stacked_again_takes_those_above_it_along()
    {
        States.Switch<A>(addToStack: true);
        States.Switch<B>(addToStack: true);
        States.Switch<C>(addToStack: true);
        Assert.True(States.HaveStateOnStack<A>(ignoreTop: true));
        // C is on the stack, but only at the top, which ignoreTop leaves out.
        Assert.False(States.HaveStateOnStack<C>(ignoreTop: true));

        States.Switch<A>(addToStack: true);

        // Start, A, B, C is cut back to the A that is already there, which leaves Start and A.
        Assert.Equal(2, States.StackSize);
        Assert.False(States.HaveStateOnStack<B>());
    }

    [Fact]
    public void Removing_all_but_one_also_removes_that_one_when_it_stood_above_another()
    {
        States.Switch<B>(addToStack: true);
        States.Switch<A>(addToStack: true);
        States.Switch<C>(addToStack: true);
        var changes = 0;
        States.StackChanged += () => changes++;
        // The stack is Start, B, A, C. Even the excepted A goes, because it stood above B, and the
        // whole removal is announced as one change.
        States.RemoveAllStatesFromStackExcept(typeof(A));
        Assert.Equal((0, 1), (States.StackSize, changes));
    }

    [Fact]
    public void Delayers_run_one_after_the_other_before_the_switch_and_only_once()
    {
        IEnumerator Wait(string name, int frames)
        {
            for (var i = 0; i < frames; i++)
                yield return null;
            _told.Add(name);
        }
        _told.Clear();
        States.Delayers.Add(() => Wait("first", 3));
        // A delayer may return null or throw; neither may hold up the switch or keep "second" from
        // running.
        States.Delayers.Add(() => null);
        States.Delayers.Add(() => throw new InvalidOperationException("broken"));
        States.Delayers.Add(() => Wait("second", 1));

        States.Switch<A>();
        Assert.True(States.IsBusy);
        // While a switch waits for its delayers, further requests are thrown away and not queued,
        // so the list below ends with "+A".
        States.Switch<B>();   // dropped
        States.GoBack();      // too
        PlayFrames(10);

        Assert.Equal(["first", "second", "preload A", "-Start", "+A"], _told);
        // The delayers were used up by the first switch, so this one is finished at once.
        States.Switch<B>();
        Assert.IsType<B>(States.Current);
    }

    [Fact]
    public void A_delayer_that_is_taken_back_no_longer_holds_anything_up()
    {
        var steps = 0;
        IEnumerator Forever()
        {
            while (true)
            {
                steps++;
                yield return null;
            }
        }
        // Nests one routine in another: taking back the outer one must also stop the inner one.
        IEnumerator Outer()
        {
            yield return Forever();
        }
        // Held in a variable so that the same delegate can be added and later removed.
        Func<IEnumerator?> endless = Outer;
        States.Delayers.Add(endless);
        States.Switch<A>();
        PlayFrames(5);
        Assert.IsType<Start>(States.Current);
        States.Delayers.Remove(endless);
        // Set to 0 after the removal, so a single further step of the inner routine would show.
        steps = 0;
        PlayFrames(2);
        Assert.IsType<A>(States.Current);
        Assert.Equal(0, steps);
    }

    [Fact]
    public async Task Code_can_wait_until_a_state_has_been_reached()
    {
        var reached = States.WaitForState<A>();
        PlayFrames(2);
        Assert.False(reached.IsCompleted);
        States.Switch<A>();
        PlayFrames(2);
        await reached;
        // B is not the current state, so this wait has to end without any further switch.
        await States.WaitWhileState<B>();
    }

    [Fact]
    public void A_restart_forgets_the_way_and_every_switch_that_still_waited()
    {
        static IEnumerator Forever()
        {
            while (true)
                yield return null;
        }
        States.Switch<A>(addToStack: true);
        States.Delayers.Add(Forever);
        States.Switch<B>();

        // The switch to B is held up for ever by its delayer; the restart has to drop both, and A
        // leaves the stack as well, so that only Start remains.
        States.RestartGame();
        PlayFrames(10);

        Assert.IsType<Start>(States.Current);
        Assert.False(States.IsBusy);
        Assert.Equal(1, States.StackSize);
    }
}
