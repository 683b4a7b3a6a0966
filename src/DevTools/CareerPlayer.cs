using Engine;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace DevTools;

/// <summary>
/// Plays the game as a player does: clicks his way through the windows, takes what is given, buys what the menu recommends, comes back
/// another day, and lets the <see cref="AutoPlayer"/> play. "career#5" ends after five levels. The console tells how each went.
/// </summary>
public sealed class CareerPlayer : Behaviour
{
    const double LongestSilence = 1800;   // seconds without a finished level
    const int LevelsADay = 10, HoursAway = 14;

    /// <summary>Seconds between two clicks. A person needs one to two.</summary>
    public double SecondsBetweenClicks = 0.3;

    readonly HashSet<string> _metWindows = [];
    readonly HashSet<string> _tapped = [];   // buttons, since the last level
    int _levelsLeft = int.MaxValue, _levelsToday, _restaurant;
    double _nextClick, _lastNews;
    bool _isCurious;   // goes shopping and looks at news; else he only goes on, as a single lesson needs it
    GameEvents? _followed;

    [DrawnAs("career")]
    static void Show(string levels)
    {
        GameProgram.Start();
        AutoPlayer.Begin();
        var career = new SceneObject("Career").Add<CareerPlayer>();
        career._isCurious = true;
        if (int.TryParse(levels, out var count))
            career._levelsLeft = count;
    }

    /// <summary>Plays at the pace of somebody who has never played before: "newcomer#5".</summary>
    [DrawnAs("newcomer")]
    static void ShowSlowly(string levels)
    {
        Show(levels);
        Scenes.Find<CareerPlayer>()!.SecondsBetweenClicks = 1.5;
        var player = Scenes.Find<AutoPlayer>()!;
        player.SecondsBetweenTaps = 1.3f;
        var pupil = player.Get<LessonPlayer>()!;
        pupil.SecondsBetweenTaps = 0.8f;
        pupil.LettersPerSecond = LessonPlayer.UsualLettersPerSecond;
    }

    protected override void OnUpdate()
    {
        if (_isCurious && Time.UnscaledNow > _lastNews + LongestSilence)
            GiveUp();
        if (Time.UnscaledNow < _nextClick || !StatesManager.IsSettled || LessonPlayer.IsAsked)
            return;
        _nextClick = Time.UnscaledNow + SecondsBetweenClicks;
        if (CoreHub.States.Current is CustomDialogState { Data.ShowCloseButton: false })
        {
            GiveFirstAnswer();   // the first start may ask something before the game has its models
            return;
        }
        Meet(CoreHub.States.Current);
        if (GameSessionContext.Running is { IsInitialized: true } session && session.Events != _followed)
        {
            _followed = session.Events;
            _followed.OnLevelCompleted.AddListener(Tell);
        }
        switch (CoreHub.States.Current)
        {
            case MainMenuState when _isCurious && CoreHub.GameScheduler.IsBusy:
                break;   // something is shown
            case MainMenuState when _levelsLeft <= 0:
                App.Quit();
                break;
            case MainMenuState when _isCurious && _levelsToday >= LevelsADay:
                ComeBackLater();
                break;
            case MainMenuState:
                if (!_isCurious || !ClickWhatCalls())
                    ClickButton("Play/Button");
                break;
            case EnhancementShopState:
                GoShopping(CoreHub.ContextManager.Get<UIEnhancementShopContext>());
                break;
            case OrderDeliveredState:
                ClickButton("Collect");
                break;
            case BriefingState:
                ClickButton("Play");
                break;
            case LevelResultState { Data.IsCompleted: true }:
                ClickButton("GoOn");
                break;
            case LevelResultState:
                ClickButton(Recommended != null && IsUsable("Upgrades") ? "Upgrades" : "Restart");
                break;
            case SecondChanceState:
                ClickButton("Close");
                break;
            case ExtraLivesState:
                ComeBackLater();
                Hand.Press(Key.Escape);
                break;
            case RaceEventState:
                ClickButton("Action");
                break;
            case EndlessTreasureState treasure:
                TakePresent(treasure.GetData().NextElement);
                break;
            case EndlessTreasure_SnakeState treasure:
                TakePresent(treasure.GetData().NextElement);
                break;
            case RewardState when FindButton("Take") != null:
                ClickButton("Take");
                break;
            case RewardState:
            case LevelFailedWarningState:
            case LevelState when GameSessionContext.Running?.State != SessionState.Play:
                Hand.Click(new Vector2(Screen.Width * 0.95f, Screen.Height * 0.3f));   // a message, which goes when something is clicked
                break;
            case not LevelState:
                if (!ClickWhatCalls())
                    Hand.Press(Key.Escape);   // an event that shows itself, or a question
                break;
        }
    }

    /// <summary>Tells each window that comes for the first time, and how much memory the game needs in each restaurant.</summary>
    void Meet(BaseState? state)
    {
        if (state != null && _metWindows.Add(state.Name))
            Console.WriteLine($"{CoreHub.Models.Get<ProgressModel>().Current.Value} first {state.Name}");
        if (state is not MainMenuState { Data.Level.Restaurant: var restaurant } || restaurant == _restaurant)
            return;
        _restaurant = restaurant;
        var objects = GC.GetTotalMemory(forceFullCollection: true) >> 20;
        var all = Environment.WorkingSet >> 20;
        Console.WriteLine($"{restaurant}-1 {CoreHub.Time.Now:d MMM} {objects} MB of objects, {all} MB in all");
    }

    static int Coins => CoreHub.Models.Get<CurrencyModel>().GetBalance(CurrencyTypeEnum.Soft);

    void Tell(LevelResultState.LevelResult result)
    {
        var (stats, earnings) = (result.Stats, result.Earnings);
        Console.WriteLine($"{result.Level} {(result.IsCompleted ? "won" : "lost")}: {result.Reason} {result.Sender}, "
            + $"{result.Target?.CurrentValue}/{result.Target?.TargetValue}, "
            + $"{stats.ServedWishes} of {stats.BoundWishes} wishes, {earnings.Earned.Total} of {earnings.Possible.Total} bucks, "
            + $"{CoreHub.TimeTools.ModelTime:0} s, {Coins} coins left");
        _tapped.Clear();
        _lastNews = Time.UnscaledNow;
        _levelsToday++;
        var isLast = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.GetNextNumber(result.Level) == result.Level;
        _levelsLeft = result.IsCompleted && isLast ? 0 : _levelsLeft - 1;
    }

    static void GiveUp()
    {
        var state = StatesManager.GameStarted ? CoreHub.States.Current?.ToString() : "its start";
        var target = TutorialFinger.Instance?.Target?.SceneObject.Path ?? "nothing";
        var input = CoreHub.Input is { InputEnabled: true } ? "open" : "locked";
        Log.Error($"No level has come to its end for half an hour. The game is in {state}, "
            + $"the finger points at {target}, and input is {input}.");
        App.Quit();
    }

    /// <summary>Lets the night pass: he has all lives again, and meets another event.</summary>
    void ComeBackLater()
    {
        CoreHub.Time.AddDebugHours(HoursAway);
        _levelsToday = 0;
    }

    /// <summary>Clicks a button that has a mark for news or a present. False when he has tried all of them.</summary>
    bool ClickWhatCalls()
    {
        var calling = CoreHub.ContextManager.Root2D.GetAllInChildren<Button>().Find(button =>
            (IsShown(button, "New") || IsShown(button, "Ready"))
            && IsInFront(button)
            && _tapped.Add(button.SceneObject.Path + button.Transform.Position));
        if (calling == null)
            return false;
        Hand.Click(calling);
        return true;

        static bool IsShown(Button button, string mark) => button.SceneObject.Find(mark) is { IsActive: true };
    }

    static EnhancementConfig? Recommended =>
        CoreHub.ContextManager.Get<EnhancementsContext>().GetRecommended(CoreHub.Models.Get<ProgressModel>().Current.Value);

    void GoShopping(UIEnhancementShopContext shop)
    {
        if (shop.CanBuy)
            ClickButton("Buy");
        else if (FindNextUpgrade(shop) is { } tab)
            Hand.Click(tab);
        else
            ClickButton("Close");
    }

    /// <summary>The tab of the recommended upgrade, when he has not looked at it yet.</summary>
    Component? FindNextUpgrade(UIEnhancementShopContext shop)
    {
        var recommended = Recommended;
        if (recommended == null || recommended.Id == shop.SelectedEnhancement || !_tapped.Add(recommended.Id))
            return null;
        return shop.GetEnhancementTab(recommended.Id);
    }

    /// <summary>Takes the next present of a treasure if it costs nothing, and otherwise leaves the window.</summary>
    static void TakePresent(TreasureLotView? next)
    {
        var isAvailable = next?.CollectState.Value == TreasureLotView.CollectStateEnum.Available;
        if (isAvailable && next!.Lot.Price.IsFree && next.BuyButtonObject is { } button)
            Hand.Click(button.Transform);
        else
            Hand.Press(Key.Escape);
    }

    /// <summary>Answers a question that cannot be closed, such as the one of the first start against a server.</summary>
    static void GiveFirstAnswer()
    {
        var answers = CoreHub.ContextManager.Get<UICustomDialogContext>().GetAllInChildren<Button>();
        if (answers.Find(static button => button.SceneObject.Path.Contains("/Options/")) is { } first)
            Hand.Click(first);
    }

    static Button? FindButton(string path) => CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
        .FindLast(button => button.SceneObject.Path.EndsWith("/" + path, StringComparison.Ordinal));

    static bool IsUsable(string path) => FindButton(path) is { IsInteractable: true };

    static void ClickButton(string path)
    {
        if (FindButton(path) is { } button && Hand.IsBright(button))
            Hand.Click(button);
    }

    /// <summary>Whether nothing lies over the button.</summary>
    static bool IsInFront(Button button)
    {
        var hits = new List<PointerHit>();
        EventSystem.Current?.RaycastAll(new() { Position = Hand.PointOf(button) }, hits);
        return hits is [{ Object: { } first }, ..] && first.GetInParents<Button>() == button;
    }
}
