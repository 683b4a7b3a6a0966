using System.Linq;
using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Tutorial;

/// <summary>When lessons begin and end, and that they leave nothing behind.</summary>
public sealed class LessonTests : StartedGameTest
{
    static readonly List<string> _told = [];

    static TutorialContext Lessons => Window<TutorialContext>();

    static GameFeatures Features => CoreHub.States.Get<StartState>().GameFeatures;

    readonly TutorialRunner _runner;

    public LessonTests()
    {
        _told.Clear();
        _runner = new(Lessons);
    }

    abstract class Told : TutorialScenario
    {
        protected override GameFeature[] LockedFeatures => [GameFeature.UIAutoWindows];

        public override void Start()
        {
            _told.Add(Descriptor.Descriptor.Id);
            base.Start();
        }
    }

    sealed class Quiet : Told;

    sealed class Broken : Told
    {
        public override void Start() => throw new InvalidOperationException("This lesson is broken.");
    }

    sealed class Failing : Told
    {
        protected override TutorialStepProcessor StateProcessor => async token =>
        {
            Actions.LockInput();
            await Wait.NextFrame(token);
            throw new InvalidOperationException("Half of it is broken.");
        };
    }

    sealed class Missing : Told
    {
        protected override TutorialStepProcessor StateProcessor => async token =>
        {
            using (Actions.LockInput())
                await Actions.FindTaggedAsync("Nowhere", token);
        };
    }

    sealed class Pointing : Told
    {
        protected override TutorialStepProcessor SessionProcessor => token =>
            Actions.PresentAsync(new("burger-2", 1), Actions.FindMachinePlacement(EquipmentType.CleanerStorage), token);
    }

    /// <summary>Comes to a line that has no words.</summary>
    sealed class Speechless : Told
    {
        public static int Line;

        protected override TutorialStepProcessor StateProcessor => async token =>
        {
            await Actions.ShowPhraseAsync(new("intro", Line), token: token);
            _told.Add("went on");
        };
    }

    sealed class Follower : Told
    {
        public static readonly List<string> Seen = [];

        protected override TutorialStepProcessor StateProcessor => token => Follow("page " + CoreHub.States.Current!.Name, token);

        protected override TutorialStepProcessor SessionProcessor => token => Follow("level", token);

        static async Task Follow(string what, CancellationToken token)
        {
            Seen.Add(what);
            await Wait.Until(static () => false, token).IgnoringCancellation();
            Seen.Add($"end of {what}");
        }
    }

    /// <summary>Wants a tap that never comes, and nothing else.</summary>
    sealed class Clinging : Told
    {
        protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

        protected override TutorialStepProcessor SessionProcessor => async token =>
        {
            Actions.ShowPhrase(new("likes", 1), token: token);
            await Actions.HighlightAndWaitClickAsync(Actions.GetPlacement<ReceptionViewPlacement>(), token, dark: true, finger: true, pauseModelTime: true);
        };
    }

    /// <summary>Wants coffee to be fetched.</summary>
    sealed class Fetching : Told
    {
        public static bool KeepsItems;
        public static ProductionMachineViewPlacement? Machine;

        protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

        protected override TutorialStepProcessor SessionProcessor => token =>
        {
            Machine = Actions.FindMachinePlacement(EquipmentType.Drink1Machine);
            return Actions.AskToFetchAsync(new("likes", 1), Machine, ItemCode.Drink1, token, keepsItems: KeepsItems);
        };
    }

    /// <summary>Has something to say in levels only.</summary>
    sealed class Patient : Told
    {
        protected override TutorialStepProcessor SessionProcessor => static token => Wait.Until(static () => false, token);
    }

    /// <summary>Holds the time of all guests as soon as one of them was served.</summary>
    sealed class Holding : Told
    {
        protected override TutorialStepProcessor SessionProcessor => async token =>
        {
            await Wait.Until(static () => Window<GameSessionContext>().Clients?.FirstClient?.CurrentWish?.State == WishStep.WishState.Completed, token);
            Actions.HoldPatience();
            Actions.HoldWishTimers();
        };
    }

    static TutorialRegistration Lesson<T>(string id, string level = "1-1", LevelTutorialTrigger trigger = LevelTutorialTrigger.Level) where T : TutorialScenario =>
        new(typeof(T), new LevelTutorialAttribute(id, level, trigger), 1);

    void Play(double seconds)
    {
        for (var frame = 0; frame < seconds * 60; frame++)
        {
            GameLoop.Play(1.0 / 60);
            _runner.Tick();
        }
    }

    void GoToMenu()
    {
        CoreHub.States.SwitchToMainMenu(addToStack: true);
        WaitFor<MainMenuState>();
        Play(0.1);
    }

    [Fact]
    public void A_lesson_comes_with_its_level_and_only_once_completed_never_again()
    {
        _runner.Start([Lesson<Quiet>("second", "1-2"), Lesson<Quiet>("first"), Lesson<Quiet>("too late")]);
        StartLevel(1, 1);
        Play(0.1);
        Assert.Equal(["first"], _told);
        Assert.False(Features.IsEnabled(GameFeature.UIAutoWindows));

        GoToMenu();   // nothing is recorded
        Assert.False(_runner.IsRunning);
        Assert.True(Features.IsEnabled(GameFeature.UIAutoWindows));
        StartLevel(1, 1);
        Play(0.1);
        Assert.Equal(["first", "first"], _told);
    }

    [Fact]
    public void A_lesson_that_is_broken_lets_go_of_everything_and_the_next_can_come()
    {
        _runner.Start([Lesson<Broken>("broken"), Lesson<Failing>("failing", "1-2"), Lesson<Quiet>("quiet", "1-3")]);
        foreach (var level in (int[])[1, 2, 3])
        {
            StartLevel(1, level);
            Play(0.5);
            Assert.Equal(level == 3, _runner.IsRunning);
            Assert.True(CoreHub.Input.InputEnabled);
            GoToMenu();
        }
        Assert.Equal(["failing", "quiet"], _told);
        Assert.Equal(2, Errors.Count);
    }

    [Fact]
    public void A_lesson_whose_thing_is_missing_ends_by_itself_and_the_player_can_play_on()
    {
        _runner.Start([Lesson<Missing>("missing")]);
        StartLevel(1, 1);
        Play(1);
        Assert.False(CoreHub.Input.InputEnabled);
        Play(20);
        Assert.False(_runner.IsRunning);
        Assert.True(CoreHub.Input.InputEnabled);
        Assert.True(Features.IsEnabled(GameFeature.LevelPause));
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_a_lesson_does_in_a_state_ends_with_it_and_what_it_does_in_a_level_survives_a_pause()
    {
        Follower.Seen.Clear();
        _runner.Start([Lesson<Follower>("follower")]);
        StartLevel(1, 1);
        Play(5);
        CoreHub.States.Open<PauseState>();
        Play(1);
        Assert.Equal(["page Level", "level", "end of page Level", "page Pause"], Follower.Seen);
        GoToMenu();
        Assert.Contains("end of level", Follower.Seen);
        Assert.False(_runner.IsRunning);
    }

    [Fact]
    public void The_lesson_of_an_event_comes_with_its_presentation_and_outlives_levels()
    {
        var events = CoreHub.States.Get<StartState>().Events;
        _runner.Start([new(typeof(Quiet), new TutorialAttribute("plates", EventPresentationKind.Collectable, "plates"), 1001)]);
        events.OnEventPresentation.Invoke(new(EventPresentationKind.Collectable, "likes"));
        events.OnEventPresentation.Invoke(new(EventPresentationKind.WinStreak, "plates"));
        Play(0.1);
        Assert.Empty(_told);
        events.OnEventPresentation.Invoke(new(EventPresentationKind.Collectable, "plates"));
        Play(0.1);
        StartLevel(1, 1);
        GoToMenu();
        Assert.Equal(["plates"], _told);
        Assert.True(_runner.IsRunning);
    }

    [Theory]
    [InlineData(LevelTutorialTrigger.Menu)]
    [InlineData(LevelTutorialTrigger.Level)]
    public void The_lesson_of_an_event_that_only_waits_makes_room_for_that_of_a_level_and_comes_again(LevelTutorialTrigger trigger)
    {
        var events = CoreHub.States.Get<StartState>().Events;
        _runner.Start([Lesson<Quiet>("waffles", "1-2", trigger), new(typeof(Patient), new TutorialAttribute("sweets", EventPresentationKind.WinStreak), 1001)]);
        foreach (var level in (int[])[1, 2, 1])
        {
            events.OnEventPresentation.Invoke(new(EventPresentationKind.WinStreak));
            Play(0.1);
            CoreHub.States.Open<LevelState>(new LevelState.StartData(1, level));
            Play(3);   // the lessons look in each frame, too
            GoToMenu();
        }
        Assert.Equal(["sweets", "sweets", "waffles", "sweets"], _told);
    }

    [Theory]
    [InlineData(9, 0)]    // left out on purpose
    [InlineData(99, 1)]   // forgotten
    public void A_line_without_words_asks_for_no_tap_and_is_an_error_only_when_nobody_has_written_it(int line, int errors)
    {
        Speechless.Line = line;
        _runner.Start([Lesson<Speechless>("speechless")]);
        StartLevel(1, 1);
        Play(1);
        Assert.Contains("went on", _told);
        Assert.Equal(errors, Errors.Count(static error => error.Contains("\"intro\" has no line 99")));
    }

    [Fact]
    public void The_arrow_over_the_cleaning_cart_goes_with_the_line_that_speaks_of_it()
    {
        _runner.Start([Lesson<Pointing>("pointing", "1-5")]);
        StartLevel(1, 5);
        WaitForPlay();
        Play(1);
        Assert.Equal(1, CountArrows());
        Tap(new(Screen.Width / 2, 80), rhythm: 0.2);   // shows the rest of the line
        Play(0.8);
        Tap(new(Screen.Width / 2, 80), rhythm: 0.2);
        Assert.Equal(0, CountArrows());

        static int CountArrows() => CoreHub.Core.GetAllInChildren<UIFloatingHint>().Count(static hint => hint is { IsReleased: false, Name: "pointer" });
    }

    [Fact]
    public void The_result_of_a_level_can_be_tapped_though_a_lesson_still_waits_for_something_in_it()
    {
        _runner.Start([Lesson<Clinging>("clinging")]);
        StartLevel(1, 1);
        Play(6);
        Assert.True(InputLockFilter.IsActive);
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.DebugAction);
        WaitFor<LevelResultState>();
        Play(1);
        AssertNothingIsHeld();
    }

    [Fact]
    public void Guests_are_held_up_though_one_was_just_served_and_stands_there_yet_and_also_after_a_pause()
    {
        _runner.Start([Lesson<Holding>("holding", "1-2")]);
        StartLevel(1, 2);
        WaitForPlay();
        var (level, guests) = (Window<GameSessionContext>(), new List<Client>());
        level.ForceSpawnClient();
        level.ForceSpawnClient();
        level.Clients!.CopyClientsTo(guests);
        WaitForWishes();
        guests[0].WishToken!.Complete(new(WishStep.Outcome.Success));
        Play(0.1);
        Assert.Equal(double.PositiveInfinity, guests[1].CurrentWish!.PatienceTimer!.Remaining);

        CoreHub.States.Open<PauseState>();
        Play(1);
        CoreHub.States.Switch<LevelState>();
        Play(1);
        level.ForceSpawnClient();
        level.Clients!.CopyClientsTo(guests);
        WaitForWishes();
        Assert.Equal(double.PositiveInfinity, guests[^1].CurrentWish!.PatienceTimer!.Remaining);
        Assert.Empty(Errors);

        void WaitForWishes()
        {
            for (var i = 0; i < 100 && !guests.TrueForAll(static guest => guest.CurrentWish?.PatienceTimer != null); i++)
                Play(0.1);
        }
    }

    [Fact]
    public void Who_taps_ahead_sees_the_first_guest_get_his_sweet_before_he_goes_to_the_table()
    {
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 21), true);
        _runner.Start([new(typeof(WinStreakEventTutorial), new TutorialAttribute("win-streak-event", EventPresentationKind.WinStreak), 1001)]);
        CoreHub.States.Get<StartState>().Events.OnEventPresentation.Invoke(new(EventPresentationKind.WinStreak));
        StartLevel(1, 22);
        WaitForPlay();
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Candies, 3, GenericOperationSource.Unknown);
        var (session, guests) = (Window<GameSessionContext>(), new List<Client>());
        PlayFor(60, IsSomebodyNearDesk);
        var first = guests.Find(static guest => guest.CurrentWish is EnterReceptionWishStep)!;
        TapThing(RestaurantView.View!.GetPlacements<ReceptionViewPlacement>()[0]);
        var tables = new List<TableViewPlacement>();
        session.Tables!.GetTablesByOccupancy(tables, isOccupied: false);
        var free = tables.First(static table => table.IsViewInstantiated);
        TapThing(free);
        PlayFor(10, static () => CoreHub.ContextManager.Contains<UICharacterSpeechContext>());
        Assert.Equal((true, WishStep.WishState.Process), (first.HaveCandy, first.CurrentWish!.State));

        for (var taps = 0; taps < 8 && _runner.IsRunning; taps++)
        {
            Tap(new(Screen.Width / 2f, Screen.Height / 2f), 0.1);
            Play(0.9);
        }
        Play(3);
        Assert.False(_runner.IsRunning);
        Assert.True(session.Tables.TryGetClientTable(first.Id, out var table, out _));
        Assert.Same(free, table);
        Assert.Empty(Errors);

        void PlayFor(double seconds, Func<bool> isSo)
        {
            for (var frame = 0; frame < seconds * 60 && !isSo(); frame++)
                Play(1 / 60.0);
            Assert.True(isSo());
        }

        bool IsSomebodyNearDesk()
        {
            guests.Clear();
            session.Clients!.CopyClientsTo(guests);
            var front = RestaurantView.View!.GetPlacements<ReceptionViewPlacement>()[0].GetLineCoordinates(0).Position;
            return guests.Exists(guest => guest.CurrentWish is EnterReceptionWishStep && (front - guest.Transform.Position).Length() < 2 * guest.Velocity.Value);
        }

        void TapThing(BaseViewPlacement thing)
        {
            var place = Camera.Main!.WorldToScreen(new(thing.ShownView!.Get<BoxCollider>()!.Bounds.Center, 0));
            Tap(new(place.X, place.Y), 0.1);
            Play(0.1);
        }
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public void A_waiter_with_full_hands_frees_one_for_what_he_is_to_fetch(bool keepsItems, int heldUntilTap)
    {
        Fetching.KeepsItems = keepsItems;
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 2), true);   // which brings the machine
        _runner.Start([Lesson<Fetching>("fetch", "1-3")]);
        StartLevel(1, 3);
        WaitForPlay();
        var hands = Window<GameSessionContext>().AgentManager.WaiterHands!;
        var cake = Window<RestaurantContext>().Config!.ItemsDB.Get(ItemCode.Food1)!;
        Assert.True(hands.TryAdd(cake) && hands.TryAdd(cake));
        Play(2);
        Assert.Equal(heldUntilTap, hands.Items.Count);
        Fetching.Machine!.View.Value!.SimulateClick();
        Play(0.1);
        Assert.Single(hands.Items);
    }

    [Fact]
    public void A_game_that_begins_anew_in_the_middle_of_a_lesson_is_free()
    {
        LetLessonsCome();
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(LevelId.First, true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, 2)));
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<MainMenuState>();
        GameLoop.Play(2);
        Assert.True(Lessons.HasActivateTutorial && InputLockFilter.IsActive);
        Lessons.Model.Disabled.Value = true;
        CoreHub.States.RestartGame();
        GameLoop.Play(5);
        AssertNothingIsHeld();
        Assert.Empty(Errors);
    }

    static void AssertNothingIsHeld()
    {
        Assert.False(InputLockFilter.IsActive);
        Assert.False(CoreHub.TimeTools.IsModelPaused);
        Assert.True(CoreHub.Input.InputEnabled);
        Assert.Equal(0, Highlighter.HighlightedCount);
        Assert.True(Features.IsEnabled(GameFeature.LevelPause));
    }
}
