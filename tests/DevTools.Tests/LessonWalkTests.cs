using System.Linq;
using System.Reflection;
using DevTools.Gallery;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Tests;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;

namespace DevTools.Tests;

/// <summary>Every lesson that the game has, in the real game. New ones are looked after by themselves.</summary>
public sealed class LessonWalkTests : GameTest
{
    const double Frame = 0.04, LongestLesson = 240, LongestSilence = 4, LongestDarkness = 0.6;   // seconds

    public static TheoryData<string> Lessons => [.. new TutorialContext().Registrations.Select(static lesson => lesson.Descriptor.Id)];

    /// <summary>The lessons to play, one for each script: several say the same about other machines.</summary>
    public static TheoryData<string> Scripts => [.. new TutorialContext().Registrations.DistinctBy(static lesson => ScriptOf(lesson.Scenario)).Select(static lesson => lesson.Descriptor.Id)];

    static Type ScriptOf(Type lesson) => lesson.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly).Length > 0 ? lesson : lesson.BaseType!;

    static TutorialContext Context => CoreHub.ContextManager.Get<TutorialContext>();

    public LessonWalkTests()
    {
        GameConfigPostProcess.Include(new(7, 1));
        GameProgram.StartWithoutLessons();
        Assert.True(PlayUntil(static () => StatesManager.IsSettled), "The game does not start.");
        AutoPlayer.Begin();
        new SceneObject("Career").Add<CareerPlayer>();
    }

    /// <summary>A lesson often ends with its level only. What comes after its last word need not be played.</summary>
    static bool FollowUntil(Func<bool> isSo)
    {
        var (idle, silence, darkness) = (0.0, 0.0, 0.0);
        return PlayUntil(() =>
        {
            silence = IsHeldInSilence ? silence + Frame : 0;
            Assert.True(silence < LongestSilence, $"The player can do nothing for {LongestSilence} s, and nobody says why.");
            darkness = IsSpeakerAloneInLight ? darkness + Frame : 0;
            Assert.True(darkness < LongestDarkness, "A line is said in the dark, and nothing is lit of which it speaks.");
            var isOver = GameSessionContext.Running is { State: SessionState.Play } session && CoreHub.States.IsCurrentAndIdle<LevelState>()
                && !session.AgentManager.IsInputBlocked.Value && Context.Running is { IsTeaching: false };
            idle = isOver ? idle + Frame : 0;
            if (idle > 1)
                GameSessionContext.Running!.FinishLevel("test", LevelEndReason.DebugAction);
            return isSo();
        }, LongestLesson);
    }

    /// <summary>True while the game hears no tap, and there is no line to read, no finger to follow, and no waiter who is at work.</summary>
    static bool IsHeldInSilence => StatesManager.IsSettled && !CoreHub.Input.InputEnabled
        && GameSessionContext.Running?.AgentManager.HasWork(AgentType.Waiter) != true
        && TutorialFinger.Instance?.Target == null && CoreHub.ContextManager.Get<UICharacterSpeechContext>() is not { IsActivated: true };

    static bool IsSpeakerAloneInLight => Highlighter.HighlightedCount == 1 && HighlightFader.Instance is { Opacity: > 0.3f }
        && TutorialFinger.Instance?.Target == null && CoreHub.ContextManager.Get<UICharacterSpeechContext>() is { IsActivated: true };

    static bool PlayUntil(Func<bool> isSo, double seconds = 60)
    {
        for (var end = Time.UnscaledNow + seconds; Time.UnscaledNow < end && !isSo();)
            GameLoop.Tick(Frame);
        return isSo();
    }

    /// <summary>What would keep the player from going on.</summary>
    static IEnumerable<string> Held()
    {
        if (InputLockFilter.IsActive)
            yield return "taps are refused";
        if (CoreHub.TimeTools.IsModelPaused)
            yield return "the level stands still";
        if (TutorialFinger.Instance?.Target != null)
            yield return "the finger points";
        if (Highlighter.HighlightedCount > 0)
            yield return "something is lit";
        foreach (var feature in Enum.GetValues<GameFeature>())
            if (!Context.GameFeatures.IsEnabled(feature))
                yield return $"{feature} is off";
        PlayUntil(static () => StatesManager.IsSettled && CoreHub.Input.InputEnabled, 2);
        if (!CoreHub.Input.InputEnabled)
            yield return "there is no input";
    }

    [Theory, MemberData(nameof(Lessons))]
    public void Whoever_only_follows_finger_and_light_gets_to_its_end(string id)
    {
        var running = Begin(id);
        var (covered, longest) = (0.0, 0.0);
        Assert.True(FollowUntil(() =>
        {
            covered = IsFingerCovered() ? covered + Frame : 0;
            longest = Math.Max(longest, covered);
            return Context.Running != running;
        }), Stuck(running));
        Assert.DoesNotContain(Logged, line => line.StartsWith($"\"{id}\" ends", StringComparison.Ordinal));
        Assert.Empty(Errors);
        Assert.True(longest < 0.5, $"A line lies over what the finger points at for {longest:0.0} s.");
    }

    /// <summary>True when a line lies over the place that the finger touches. While both are still on their way, it may.</summary>
    static bool IsFingerCovered()
    {
        if (TutorialFinger.Instance is not { Target: not null } finger || !CoreHub.ContextManager.Contains<UICharacterSpeechContext>())
            return false;
        var bubble = CoreHub.ContextManager.Get<UICharacterSpeechContext>().GetAllInChildren<RectTransform>().FirstOrDefault(static part => part.SceneObject.Name == "Bubble" && part.SceneObject.GetInParents<CanvasGroup>() is { Alpha: 1 });
        var camera = bubble?.SceneObject.GetInParents<Canvas>()?.ViewCamera;
        if (camera == null)
            return false;
        Span<Vector3> corners = stackalloc Vector3[4];
        bubble!.GetWorldCorners(corners);
        var (low, high) = (camera.WorldToScreen(corners[0]).AsVector2(), camera.WorldToScreen(corners[2]).AsVector2());
        return Rect.FromCorners(low, high).Contains(Hand.PointOf(finger));
    }

    [Theory]
    [InlineData("intro-4"), InlineData("mix-pizza")]
    public void The_waiter_can_be_seen_through_only_while_he_hides_what_is_asked_for(string id)
    {
        Begin(id);
        Assert.True(FollowUntil(static () => Opacity < 0.5f), "He hides it.");
        Assert.True(TutorialFinger.Instance?.Target != null);
        Assert.True(FollowUntil(static () => Opacity == 1), "He stays transparent.");
    }

    static float Opacity => ServentaAgentView.Views.GetValueOrDefault(AgentType.Waiter)?.GetInChildren<FigureRenderer>()?.Color.A ?? 1;

    /// <summary>The guest may be tapped as well, and his bubble comes a moment later.</summary>
    [Fact]
    public void Who_is_to_tap_the_camera_sees_the_finger_there()
    {
        Begin("photozone-3");
        Assert.True(FollowUntil(static () => TutorialFinger.Instance?.Target != null));
        SetPlaying(false);
        PlayUntil(static () => false, 1);
        Assert.NotNull(TutorialFinger.Instance!.Target!.SceneObject.Get<VendingViewPlacement>());
    }

    /// <summary>Somebody has done already what the lesson is about to ask for, such as taking the money of a guest.</summary>
    [Theory]
    [InlineData("smiles")]
    public void Whoever_is_ahead_of_it_gets_to_its_end_too(string id)
    {
        var player = Scenes.Find<AutoPlayer>()!;
        (player.SecondsBetweenTaps, player.Get<LessonPlayer>()!.SecondsBetweenTaps) = (0.05f, 0.1f);
        Whoever_only_follows_finger_and_light_gets_to_its_end(id);
    }

    /// <summary>The player taps the two who are still coming, and their table.</summary>
    [Fact]
    public void Whoever_has_given_two_guests_their_table_before_the_lesson_is_not_asked_for_it()
    {
        var running = Begin("client-pairs");
        var (guests, tables, isAhead, isAsked) = (new List<Client>(), new List<TableViewPlacement>(), false, false);
        Assert.True(FollowUntil(() =>
        {
            if (GameSessionContext.Running is { State: SessionState.Play, Clients: { } clients } session)
            {
                clients.CopyClientsTo(guests);
                if (guests.Find(static guest => guest is { Group.Count: 2, CurrentWish: EnterReceptionWishStep }) is { } leader)
                {
                    session.Tables!.GetTablesWithCapacity(tables, 2);
                    leader.View.HearTap();
                    tables[0].View.Value!.CastBegin(0, 0, 0);
                    isAhead = true;
                }
            }
            isAsked |= Highlighter.HighlightedCount > 0;
            return Context.Running != running;
        }), Stuck(running));
        Assert.Equal((true, false), (isAhead, isAsked));
        Assert.DoesNotContain(Logged, line => line.StartsWith("\"client-pairs\" ends", StringComparison.Ordinal));
        Assert.Empty(Errors);
    }

    /// <summary>A boost has filled them, or what the waiter was about to fetch, and nothing but the machine can be tapped.</summary>
    [Theory]
    [InlineData(ItemCode.Universal)]
    [InlineData(ItemCode.Food2)]
    public void Full_hands_keep_nobody_from_what_the_lesson_asks_for(ItemCode held)
    {
        var (running, isFull) = (Begin("candy-5"), false);
        Assert.True(FollowUntil(() =>
        {
            if (!isFull && TutorialFinger.Instance?.Target != null && GameSessionContext.Running is { AgentManager.WaiterHands: { } hands })
            {
                var dish = CoreHub.ContextManager.Get<RestaurantContext>().Config!.ItemsDB.Get(held)!;
                isFull = hands.TryAdd(dish) && hands.TryAdd(dish);
            }
            return Context.Running != running;
        }), Stuck(running));
        Assert.True(isFull);
        Assert.Empty(Errors);
    }

    /// <summary>Which hand was emptied last makes no difference.</summary>
    [Theory]
    [InlineData(HandSlot.Left)]
    [InlineData(HandSlot.Right)]
    public void A_lesson_empties_the_left_hand_of_a_waiter_who_has_no_other_free(HandSlot emptiedLast)
    {
        var running = Begin("waffles-1");
        Assert.True(FollowUntil(static () => TutorialFinger.Instance?.Target != null), Stuck(running));
        var hands = GameSessionContext.Running!.AgentManager.WaiterHands!;
        var items = CoreHub.ContextManager.Get<RestaurantContext>().Config!.ItemsDB;
        hands.Clear();
        hands.TryAdd(items.Get(ItemCode.Drink1)!);
        hands.TryAdd(items.Get(ItemCode.Cleaner)!);
        hands.RemoveSlot(emptiedLast == HandSlot.Left ? HandSlot.Right : HandSlot.Left);
        hands.RemoveSlot(emptiedLast);
        hands.TryAdd(items.Get(ItemCode.Drink1)!);
        hands.TryAdd(items.Get(ItemCode.Cleaner)!);
        Assert.True(FollowUntil(() => hands.Contains(ItemCode.Food1)), Stuck(running));
        Assert.Equal(ItemCode.Cleaner, hands.Items[HandSlot.Right].Code);
    }

    [Fact]
    public void Whoever_has_ordered_the_upgrade_before_its_lesson_unpacks_it_at_once()
    {
        const string cart = "e4381cefa3b4421ca24765911f98dde5";
        var upgrades = CoreHub.ContextManager.Get<EnhancementsContext>();
        upgrades.PurchaseNextLevel(cart);
        Begin("upgrade-equipment");
        Assert.True(PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<LevelState>(), 40), $"He is still in {CoreHub.States.Current}.");
        Assert.Equal(1, upgrades.GetEnhancementState(cart).Level);
    }

    /// <summary>"First tap the guest", says Vera, and the player does not wait until she has finished.</summary>
    [Fact]
    public void A_tap_on_the_guest_of_whom_a_lesson_speaks_is_meant_for_him()
    {
        Begin("upgrade-equipment");
        Assert.True(FollowUntil(static () => CoreHub.States.IsCurrentAndIdle<LevelState>() && InputLockFilter.IsExclusive));
        SetPlaying(false);
        var session = GameSessionContext.Running!;
        var hasAsked = false;
        using var asking = session.Events.OnTableRequest.AddListener(_ => { hasAsked = true; });
        Hand.Click(session.Clients!.FirstClient!.View.WishView!.BubbleTransform.Value!);
        Assert.True(PlayUntil(() => hasAsked, 5), "He still waits for a table.");
    }

    [Fact]
    public void What_a_lesson_lets_the_player_throw_away_costs_him_nothing()
    {
        var running = Begin("daily-reward-drop-inventory");
        LevelResultState.LevelResult? result = null;
        using var ending = running.Context.GameplayEvents.OnLevelCompleted.AddListener(told => { result = told; });
        Assert.True(FollowUntil(() => result != null), Stuck(running));
        Assert.True(result!.Stats.NoDrop);
    }

    [Fact]
    public void A_present_that_opens_over_the_menu_only_interrupts_the_lesson()
    {
        var running = Begin("outfit");
        Assert.True(FollowUntil(static () => TutorialFinger.Instance?.Target != null));
        RewardState.Show(new([new(OneCoin())], RewardSource.Regular));
        Assert.True(FollowUntil(() =>
        {
            if (CoreHub.States.IsCurrentAndIdle<RewardState>())
                CoreHub.ContextManager.Get<UISingleRewardContext>().Close();
            return Context.Running != running;
        }), Stuck(running));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_present_for_the_last_level_comes_before_the_first_word_of_a_lesson()
    {
        LessonPage.BeginAsync("iap-store").Forget();
        CoreHub.States.Get<MainMenuState>().Data!.RewardsToPresent = [OneCoin()];
        PlayUntil(static () => CoreHub.States.Current is RewardState || CoreHub.ContextManager.Get<UICharacterSpeechContext>() is { IsActivated: true });
        Assert.IsType<RewardState>(CoreHub.States.Current);
    }

    static RewardAmount.ResolvedReward OneCoin()
    {
        var coins = CoreHub.ContextManager.Get<DatabasesContext>().RewardsDB.GetCurrencyReward(CurrencyTypeEnum.Soft)!;
        return new RewardAmount(coins, new IntRange(1, IntRange.StringVisibleMode.Empty)).Resolve();
    }

    /// <summary>Whatever the lesson still has to say would lie over the result.</summary>
    [Theory]
    [InlineData("intro", 55)]
    [InlineData("refill-patience-boost", 12)]
    public void When_the_level_is_lost_meanwhile_the_player_gets_on(string id, int step)
    {
        var running = Begin(id);
        Assert.True(FollowUntil(() => running.Actions.Taken >= step));
        GameSessionContext.Running!.FinishLevel("test", LevelEndReason.RunOutMainTime);
        Assert.True(PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<LevelResultState>() && !LessonPlayer.IsAsked, 30), Stuck(running));
        Assert.True(Context.Running == null || Context.Running == running, "It has begun again.");
    }

    [Theory]
    [InlineData("intro-4", EquipmentType.Food1Machine)]
    [InlineData("intro-7", EquipmentType.Drink1Machine)]
    public void What_the_player_may_not_use_yet_is_refused_after_a_pause_too(string id, EquipmentType code)
    {
        Begin(id);
        Assert.True(FollowUntil(static () => CanPause && !InputLockFilter.IsExclusive && InputLockFilter.IsActive), "Nothing is refused.");
        Rest();
        Assert.False(InputLockFilter.IsAllowed(Context.Running!.Actions.FindMachinePlacement(code)!.SceneObject));
    }

    /// <summary>Escape is heard in the frame in which somebody orders, which is what the lesson has waited for.</summary>
    [Fact]
    public void A_pause_that_comes_just_before_the_lesson_goes_on_can_be_used()
    {
        var running = Begin("intro-7");
        var isPaused = false;
        using var ordering = GameSessionContext.Running!.Events.OnClientWishBinded.Subscribe(bound =>
        {
            if (isPaused || bound.Wish is not OrderWishStep || !CanPause)
                return;
            isPaused = true;
            CoreHub.States.Open<PauseState>();
        });
        Assert.True(FollowUntil(() => isPaused));
        Rest();
        Assert.True(FollowUntil(() => Context.Running != running), Stuck(running));
        Assert.Empty(Errors);
    }

    /// <summary>Nobody reads all lines and waits: he sends the staff about, throws away, pauses or looks elsewhere meanwhile.</summary>
    [Theory, MemberData(nameof(Scripts))]
    public void Whoever_does_something_else_meanwhile_gets_to_its_end_too(string id)
    {
        for (var seed = 1; seed <= 4; seed++)
        {
            var chance = new System.Random(seed);
            var running = Begin(id);
            var next = Time.UnscaledNow;
            Assert.True(FollowUntil(() =>
            {
                if (Time.UnscaledNow >= next)
                {
                    next = Time.UnscaledNow + chance.Next(1, 10) / 10.0;
                    Meddle(chance, running.Actions.Restaurant.View);
                }
                return Context.Running != running;
            }), Stuck(running));
            Assert.DoesNotContain(Logged, line => line.StartsWith($"\"{id}\" ends", StringComparison.Ordinal));
            Assert.Empty(Errors);
        }
    }

    /// <summary>The waiter has lost the dish that he was to finish, and nothing but the machine can be tapped.</summary>
    [Theory]
    [InlineData("pink-glaze-4"), InlineData("mix-pizza")]
    public void Whoever_taps_in_vain_soon_plays_on_without_the_lesson(string id)
    {
        var running = Begin(id);
        Assert.True(FollowUntil(() =>
        {
            if (InputLockFilter.IsExclusive)
                GameSessionContext.Running!.AgentManager.WaiterHands!.Clear();
            return Context.Running != running;
        }), Stuck(running));
        Assert.False(LessonPlayer.IsAsked);
        Assert.Empty(Errors);
    }

    /// <summary>Does anything that a player can do in a level, at the place where he would tap for it.</summary>
    static void Meddle(System.Random chance, RestaurantView? room)
    {
        if (CoreHub.States.Current is PauseState || (CoreHub.States.Current is LevelState && chance.Next(12) == 0))
        {
            Disturb(chance);
            return;
        }
        if (!CoreHub.States.IsCurrentAndIdle<LevelState>() || room == null || GameSessionContext.Running is not { State: SessionState.Play, Clients: { } clients })
            return;
        var guests = new List<Client>();
        clients.CopyClientsTo(guests);
        Component?[] things =
        [
            .. room.GetPlacements<BaseViewPlacement>().Where(static thing => thing.IsViewInstantiated).Select(static thing => thing.ShownView!.GetInChildren<Collider>()),
            .. guests.Select(static guest => guest.View.GetInChildren<Collider>()),
            ContextedTags.FindFirst("LeftHand")?.Transform,
            ContextedTags.FindFirst("RightHand")?.Transform,
        ];
        if (things[chance.Next(things.Length)] is { SceneObject.IsActive: true } thing)
            Hand.Click(thing);
    }

    static void Disturb(System.Random chance)
    {
        if (chance.Next(3) == 0)
        {
            App.RaiseFocus(false);
            PlayUntil(static () => false, chance.Next(1, 10) / 10.0);
            App.RaiseFocus(true);
        }
        else
            Hand.Press(Key.Escape);
    }

    /// <summary>Lessons that are not over come again from their first word, whatever the player was about to learn.</summary>
    [Theory]
    [InlineData("waffles-1"), InlineData("daily-reward-drop-inventory"), InlineData("rice-5")]
    public void Whoever_has_lost_the_level_is_taught_again_in_the_next_try(string id)
    {
        var running = Begin(id);
        Assert.True(FollowUntil(() => GameSessionContext.Running is { State: SessionState.Play } && LessonPlayer.IsAsked), Stuck(running));
        GameSessionContext.Running!.FinishLevel("test", LevelEndReason.RunOutMainTime);
        Assert.True(PlayUntil(() => CoreHub.States.IsCurrentAndIdle<LevelState>() && Context.Running is { IsTeaching: true } again && again != running));
        Assert.Equal(id, Context.Running!.Descriptor.Descriptor.Id);
    }

    static bool CanPause => CoreHub.States.IsCurrentAndIdle<LevelState>() && Context.GameFeatures.IsEnabled(GameFeature.LevelPause);

    /// <summary>The player looks at the pause for a while and goes back into the level.</summary>
    static void Rest()
    {
        SetPlaying(false);
        CoreHub.States.Open<PauseState>();
        PlayUntil(static () => false, 2);
        Assert.True(CoreHub.States.IsCurrentAndIdle<PauseState>());
        Assert.False(LessonPlayer.IsAsked, "The lesson goes on over the pause.");
        CoreHub.States.GoBack();
        Assert.True(PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<LevelState>()));
        SetPlaying(true);
    }

    static void SetPlaying(bool isPlaying) => Scenes.Find<LessonPlayer>()!.Enabled = Scenes.Find<CareerPlayer>()!.Enabled = isPlaying;

    /// <summary>Between two things that it does, a lesson only waits.</summary>
    [Theory, MemberData(nameof(Scripts))]
    public void Cut_off_at_any_moment_it_lets_go_of_everything(string id)
    {
        for (var step = 1; ; step++)
        {
            var running = Begin(id);
            FollowUntil(() => Context.Running != running || running.Actions.Taken >= step);
            if (Context.Running != running)
                return;
            Assert.True(running.Actions.Taken >= step, Stuck(running));
            step = running.Actions.Taken;
            Context.Disable();
            Assert.True(!Held().Any(), $"{id}, cut off after {step} steps: {string.Join(", ", Held())}");
        }
    }

    static string Stuck(TutorialScenario lesson) => $"{lesson.GetType().Name} goes on for ever. After {lesson.Actions.Taken} steps the game is in {CoreHub.States.Current}, "
        + $"the finger points at {TutorialFinger.Instance?.Target?.SceneObject.Path ?? "nothing"}, {(LessonPlayer.IsAsked ? "and the player can do nothing else" : "and the player is free")}.";

    static TutorialScenario Begin(string id)
    {
        var beginning = LessonPage.BeginAsync(id);
        Assert.True(PlayUntil(() => beginning.IsCompleted), $"{id} does not begin.");
        beginning.GetAwaiter().GetResult();
        return Context.Running!;
    }
}
