using System.Linq;
using DevTools;
using Engine;
using Game.Background;
using Game.Config;
using Game.Equipment;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>
/// A player without a mouse goes through all windows. In each the frame shows where he is, arrow keys lead to everything that he could
/// touch, Back closes this window only, and then he is where he was. A new window is found by itself when a button leads to it, and
/// missed when nothing does.
/// </summary>
public sealed class KeyWalkTests : StartedGameTest
{
    readonly HashSet<Type> _seen = [];
    readonly Stack<BaseState> _path = [];
    readonly List<string> _faults = [];
    bool _hasController;

    /// <summary>No windows of their own, or only there with a level.</summary>
    static readonly Type[] _elsewhere = [typeof(EmptyState), typeof(StartState), typeof(LevelState), typeof(PauseState), typeof(LevelResultState),
        typeof(LevelFailedWarningState), typeof(SecondChanceState), typeof(CutsceneState), typeof(ItemTransferState)];

    /// <summary>When something has happened, or while lives are missing.</summary>
    static readonly Type[] _opensByItself = [typeof(ExtraLivesState), typeof(OrderDeliveredState), typeof(BattlepassCompleteState), typeof(BattleEventFailedState),
        typeof(SocialAuthorizationReminderState), typeof(SocialAuthorizationState)];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_a_level_too_everything_works_without_a_mouse(bool withController)
    {
        Take(withController);
        StartLevel(1, 2);
        WaitForPlay();
        Step(MoveDirection.Down);
        Assert.NotNull(Focus!.Get<EquipmentKey>());
        FindWays(CoreHub.States.Current!);
        GoBack();
        WaitFor<PauseState>();
        Settle();
        FindWays(CoreHub.States.Current!);
        GoBack();
        WaitFor<LevelState>();

        Window<GameSessionContext>().FinishLevel(nameof(KeyWalkTests), LevelEndReason.RunOutMainTime);
        WaitFor<LevelFailedWarningState>();
        GoBack();   // sooner than by itself
        GameLoop.Play(1);
        WaitFor<SecondChanceState>();
        Settle();
        Assert.Null(Focus);   // all that is there costs something
        Step(MoveDirection.Down);
        FindWays(CoreHub.States.Current!);
        GameLoop.Play(2);
        GoBack();
        WaitFor<LevelResultState>();
        Settle();
        FindWays(CoreHub.States.Current!);
        GoBack();
        WaitFor<MainMenuState>();

        StartLevel(1, 2);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel(nameof(KeyWalkTests), LevelEndReason.DebugAction);
        WaitFor<LevelResultState>();
        Settle();
        FindWays(CoreHub.States.Current!);
        Submit();
        Assert.IsNotType<LevelResultState>(CoreHub.States.Current);
        Assert.True(_faults.Count == 0, string.Join("\n", _faults));
        Assert.Empty(Errors);
    }

    [Fact]
    public void After_a_pause_the_keys_are_where_they_were()
    {
        StartLevel(2, 14);
        WaitForPlay();
        Press(Key.Down);
        GameLoop.Play(1);
        var before = Focus!;
        Press(Key.Escape);
        WaitFor<PauseState>();
        GameLoop.Play(1);
        Press(Key.Escape);
        WaitFor<LevelState>();
        GameLoop.Play(1);
        Assert.Equal(before, Focus);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void All_windows_of_the_menu_can_be_reached_and_left(bool withController)
    {
        Take(withController);
        BeginAllEvents();
        Step(MoveDirection.Down);
        Explore(static () => { });
        foreach (var state in CoreHub.States.States)
        {
            if (_elsewhere.Contains(state.GetType()) || _seen.Contains(state.GetType()))
                continue;
            if (!_opensByItself.Contains(state.GetType()))
                AddFault($"No button leads to {state.Name}");
            OpenByItself(state);
            Explore(() => OpenByItself(state));
            GoBackTo(CoreHub.States.Get<MainMenuState>());
        }
        Assert.True(_faults.Count == 0, string.Join("\n", _faults));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_can_be_won_without_a_mouse(bool withLesson)
    {
        if (withLesson)
        {
            LetLessonsCome();
            CoreHub.States.Get<MainMenuState>().Restart();
            WaitFor<LevelState>();   // the first lesson leads there
        }
        else
            StartLevel(1, 1);
        var session = Window<GameSessionContext>();
        using var next = new NextTap(session.Session!);
        var wasAsked = false;
        for (var i = 0; i < 3000 && !session.IsLevelCompleted; i++)
        {
            wasAsked |= InputLockFilter.IsExclusive;
            if (InputLockFilter.IsExclusive || !CoreHub.Input.InputEnabled)
                Press(Key.Enter);   // a lesson has brought the keys to what it wants
            else if (session.State == SessionState.Play && (next.ForAdministrator() ?? next.ForWaiter()) is { ShownView: { } equipment })
            {
                GoTo(Selectable.All.OfType<EquipmentKey>().Single(key => key.Equipment == equipment.SceneObject));
                Press(Key.Enter);
            }
            GameLoop.Play(0.2);
        }
        WaitFor<LevelResultState>();
        Assert.Equal(withLesson, wasAsked);
        Assert.Equal(new LevelId(1, 1), CoreHub.Models.Get<ProgressModel>().LastCompleted.Value);
        Assert.Empty(Errors);
    }

    /// <summary>Each finger touches the screen before the one before has left it.</summary>
    [Fact]
    public void A_level_can_be_won_with_the_fingers_of_both_hands()
    {
        StartLevel(1, 1);
        var session = Window<GameSessionContext>();
        using var next = new NextTap(session.Session!);
        Vector2? last = null;
        for (var finger = 0; !session.IsLevelCompleted && session.EstimatedTimeInSec > 0;)
        {
            if (session.State == SessionState.Play && (next.ForAdministrator() ?? next.ForWaiter())?.ShownView?.GetInChildren<Collider>() is { } equipment)
            {
                var point = Camera.Main!.WorldToScreen(new(equipment.Bounds.Center, 0));
                DeviceEvents.Add(new(DeviceEventKind.TouchDown) { Code = finger, Position = new(point.X, point.Y) });
                finger = 1 - finger;
                if (last is { } left)
                    DeviceEvents.Add(new(DeviceEventKind.TouchUp) { Code = finger, Position = left });
                last = new(point.X, point.Y);
            }
            GameLoop.Play(0.2);
        }
        WaitFor<LevelResultState>();
        Assert.Equal(new LevelId(1, 1), CoreHub.Models.Get<ProgressModel>().LastCompleted.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_to_agree_to_something_cannot_leave_the_game_by_mistake()
    {
        var isAgreed = false;
        UIPrivacyContext.Show(() => isAgreed = true);
        Settle();
        Step(MoveDirection.Down);
        Assert.Equal(3, FindWays(CoreHub.States.Current!).Count);
        GoBack();
        Settle();
        Assert.True(Window<UIPrivacyContext>().IsActivated && !isAgreed && !App.IsQuitting);
        Select(Window<UIPrivacyContext>().GetAllInChildren<Button>().Single(static button => button.Name == "Ok").SceneObject);
        Submit();
        Assert.True(isAgreed);
        Assert.Empty(_faults);
    }

    /// <summary>The shortest way that arrow keys lead.</summary>
    void GoTo(Selectable target)
    {
        if (Focus == null)
            Step(MoveDirection.Down);
        var steps = new Dictionary<Selectable, MoveDirection[]> { [Focus!.Get<Selectable>()!] = [] };
        for (var i = 0; i < steps.Count && !steps.ContainsKey(target); i++)
        {
            var (from, before) = steps.ElementAt(i);
            foreach (var direction in Enum.GetValues<MoveDirection>())
                if (from.FindNext(direction) is { } next)
                    steps.TryAdd(next, [.. before, direction]);
        }
        Assert.True(steps.ContainsKey(target), $"No way to {Name(target.SceneObject)}");
        foreach (var direction in steps[target])
            Step(direction);
    }

    void Take(bool controller)
    {
        _hasController = controller;
        if (controller)
            DeviceEvents.Add(new(DeviceEventKind.ControllerAdded));
    }

    /// <summary>Opens a window by itself, as when something has happened.</summary>
    static void OpenByItself(BaseState state)
    {
        switch (state)
        {
            case CustomDialogState:
                CoreHub.States.SetStateData<CustomDialogState>(new CustomDialogState.DialogData("Yes?", [new(true, "No", true, null), new(false, "Yes", true, null)]));
                break;
            case RewardState:
                var database = Window<DatabasesContext>().RewardsDB;
                CoreHub.States.SetStateData<RewardState>(new RewardState.RewardData(RewardState.MakeEntries([new RewardAmount(database.GetByAlias("Hard"), new(40)).Resolve()]), RewardSource.Golden));
                break;
        }
        CoreHub.States.Switch(state, addToStack: true);
        Settle();
    }

    /// <summary>A rich player in the second restaurant, on a day on which everything happens. Nothing opens by itself.</summary>
    static void BeginAllEvents()
    {
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetLevelCompleted(new(1, Window<JSONDatabasesContext>().LevelsJDB.GetLevelsInRestaurant(1)), true);
        progress.SetRestaurantUnlocked(2, true);
        progress.SetLevelCompleted(new(2, 9), true);
        CoreHub.Models.Get<PiggyBankModel>().SetStored(640);
        CoreHub.Models.Get<CurrencyModel>().Add(CurrencyTypeEnum.Hard, 50000, GenericOperationSource.Unknown);
        CoreHub.Models.Get<CurrencyModel>().Add(CurrencyTypeEnum.Soft, 50000, GenericOperationSource.Unknown);
        CoreHub.Models.Get<PlayerModel>().AddLives(-2, GenericOperationSource.Unknown);
        CoreHub.States.Get<StartState>().GameFeatures.Lock(typeof(KeyWalkTests), GameFeature.UIAutoWindows);
        var today = CoreHub.Time.Now.DayOfWeek;
        Window<DatabasesContext>().CalendarEventsConfig.ApplyGameConfig(new()
        {
            CalendarConfigPacket = Array.ConvertAll(AppServicesHost.GameConfig.Value!.CalendarConfigPacket!, entry => entry.schedule == null ? entry
                : new() { id = entry.id, startingLevelId = LevelId.First, schedule = new() { weeks = [1, 2, 3, 4], startDayOfWeek = today, endDayOfWeek = (DayOfWeek)(((int)today + 2) % 7) } }),
        });
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(progress.Current.Value));
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<MainMenuState>();
        Settle();
    }

    void Explore(Action reopen)
    {
        var state = CoreHub.States.Current!;
        _seen.Add(state.GetType());
        _path.Push(state);
        foreach (var (found, path) in FindWays(state).ConvertAll(static control => (control, control.Path)))
        {
            SceneObject? control = found;
            if (CoreHub.States.Current != state)
                reopen();
            if (CoreHub.States.Current != state)
                OpenByItself(state);   // nobody asks a second time
            if (!control.IsAlive())
                control = Selectable.All.FirstOrDefault(other => other.SceneObject.Path == path)?.SceneObject;   // the window is a new one
            if (control == null || !EventSystem.Current!.IsReachable(control) || IsWayIntoLevel(control))
                continue;   // what was chosen before has changed it
            void Choose()
            {
                if (CoreHub.States.Current != state)
                    reopen();
                Select(control);
                Submit();
            }
            Choose();
            if (CoreHub.States.Current == state)
                Uncover(control);
            var now = CoreHub.States.Current!;
            if (_path.Contains(now) && now != state)
                continue;
            if (now != state && !_seen.Contains(now.GetType()))
                Explore(Choose);
            GoBackTo(state);
            // To what costs something only an arrow leads, so that nobody buys twice who presses on.
            if (control.IsAlive() && control.Get<Costly>() is { Enabled: true })
                continue;
            if (CoreHub.States.Current == state && now != state && control.IsAlive() && EventSystem.Current!.IsReachable(control) && Focus != control)
                AddFault($"{state.Name}: after {now.Name} the keys are at {Name(Focus)}, not at {Name(control)}");
        }
        _path.Pop();
    }

    /// <summary>True for a state that leads into a level: what that opens is another matter.</summary>
    static bool IsWayIntoLevel(SceneObject control) => control.Path.EndsWith("UILevelBriefing/Panel/Play", StringComparison.Ordinal);

    /// <summary>All controls to which arrow keys lead.</summary>
    List<SceneObject> FindWays(BaseState state)
    {
        for (var i = 0; i < 20 && Focus == null; i++)
            GameLoop.Play(0.5);   // what is celebrated lets him wait
        if (Focus == null)
            Step(MoveDirection.Down);   // all that is there costs something
        var found = new List<SceneObject>();
        if (Focus is not { } first)
        {
            AddFault($"{state.Name}: nothing has the keys");
            return found;
        }
        found.Add(first);
        var steps = new List<(SceneObject From, SceneObject To)>();
        for (var i = 0; i < found.Count; i++)
        {
            foreach (var direction in Enum.GetValues<MoveDirection>())
            {
                Select(found[i]);
                Step(direction);
                GameLoop.Play(0.3);
                if (Focus is not { } next)
                    continue;
                steps.Add((found[i], next));
                if (!found.Contains(next))
                    found.Add(next);
            }
        }
        foreach (var control in Selectable.All)
            if (EventSystem.Current!.IsReachable(control.SceneObject) && !found.Contains(control.SceneObject))
                AddFault($"{state.Name}: no way to {Name(control.SceneObject)}");
        var back = new List<SceneObject> { first };
        for (var i = 0; i < back.Count; i++)
            back.AddRange(steps.Where(step => step.To == back[i] && !back.Contains(step.From)).Select(static step => step.From).Distinct().ToArray());
        foreach (var trap in found.Except(back))
            AddFault($"{state.Name}: no way out of {Name(trap)}");
        return found;
    }

    void GoBackTo(BaseState state)
    {
        for (var i = 0; i < 8; i++)
        {
            var now = CoreHub.States.Current!;
            if (now == state || now is MainMenuState || _path.Contains(now))
                return;   // or the choice has closed it
            GoBack();
            Settle();
        }
        AddFault($"{CoreHub.States.Current!.Name}: Back does not close it, the keys are at {Name(Focus)}");
    }

    /// <summary>Closes a list, an advertisement or whatever else lies over the window without being a state.</summary>
    void Uncover(SceneObject control)
    {
        for (var i = 0; i < 8 && control.IsActive && control.Get<Selectable>()!.IsInteractable && !EventSystem.Current!.IsReachable(control) && CoreHub.States.Current is not MainMenuState; i++)
        {
            GoBack();
            Settle();
        }
    }

    void AddFault(string fault)
    {
        if (!_faults.Contains(fault))
            _faults.Add(fault);
    }

    static SceneObject? Focus => EventSystem.Current!.Selected;

    static string Name(SceneObject? o) => o == null ? "nothing" : o.Path.Replace("Game/Windows/2D/", "", StringComparison.Ordinal);

    static void Select(SceneObject control)
    {
        EventSystem.Current!.Select(control);
        GameLoop.Play(0.1);
    }

    void GoBack() => Press(Key.Escape, ControllerButton.East);

    void Submit()
    {
        CoreHub.GameScheduler.Clear();   // nothing shall open by itself
        Press(Key.Enter, ControllerButton.South);
        Settle();
    }

    void Step(MoveDirection direction)
    {
        var (key, button) = direction switch
        {
            MoveDirection.Left => (Key.Left, ControllerButton.Left),
            MoveDirection.Right => (Key.Right, ControllerButton.Right),
            MoveDirection.Up => (Key.Up, ControllerButton.Up),
            _ => (Key.Down, ControllerButton.Down),
        };
        Press(key, button);
    }

    void Press(Key key, ControllerButton button)
    {
        if (!_hasController)
        {
            Press(key);
            return;
        }
        DeviceEvents.Add(new(DeviceEventKind.ButtonDown) { Button = button });
        GameLoop.Play(0.05);
        DeviceEvents.Add(new(DeviceEventKind.ButtonUp) { Button = button });
        GameLoop.Play(0.05);
    }

    static void Settle()
    {
        GameLoop.Play(0.1);
        PlayUntil(IsSettled, seconds: 0.1);
        GameLoop.Play(0.4);

        static bool IsSettled() => StatesManager.IsSettled
            && !Scenes.FindAll<BaseUIContext>().Any(static window => window.AnimationsInProgress);
    }
}
