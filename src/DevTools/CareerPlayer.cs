using System.Linq;
using Engine;
using Game.Events;
using Game.Level;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools;

/// <summary>
/// Goes from level to level as a player does: clicks his way through the windows, and lets the <see cref="AutoPlayer"/> play. "career#5" ends
/// after five levels. The console tells how each went.
/// </summary>
public sealed class CareerPlayer : Behaviour
{
    /// <summary>A person needs one to two.</summary>
    public double SecondsBetweenClicks = 0.3;

    int _levelsLeft = int.MaxValue;
    double _nextClick;
    GameEvents? _followed;

    [DrawnAs("career")]
    static void Show(string levels)
    {
        GameProgram.Start();
        AutoPlayer.Begin();
        var career = new SceneObject("Career").Add<CareerPlayer>();
        if (int.TryParse(levels, out var count))
            career._levelsLeft = count;
    }

    /// <summary>The same at the pace of somebody who plays for the first time: "newcomer#5".</summary>
    [DrawnAs("newcomer")]
    static void ShowSlowly(string levels)
    {
        Show(levels);
        Scenes.Find<CareerPlayer>()!.SecondsBetweenClicks = 1.5;
        var player = Scenes.Find<AutoPlayer>()!;
        player.SecondsBetweenTaps = 1.3f;
        player.Get<LessonPlayer>()!.SecondsBetweenTaps = 0.8f;
        player.Get<LessonPlayer>()!.LettersPerSecond = LessonPlayer.UsualLettersPerSecond;
    }

    protected override void OnUpdate()
    {
        if (Time.UnscaledNow < _nextClick || !StatesManager.GameStarted || CoreHub.States.IsBusy || CoreHub.LoadingScreen.IsActive || LessonPlayer.IsAsked)
            return;
        _nextClick = Time.UnscaledNow + SecondsBetweenClicks;
        if (GameSessionContext.Running is { IsInitialized: true } session && session.Events != _followed)
            (_followed = session.Events).OnLevelCompleted.AddListener(Tell);
        switch (CoreHub.States.Current)
        {
            case MainMenuState:
                ClickButton("Play/Button");
                break;
            case EnhancementShopState:
                ClickButton(CoreHub.ContextManager.Get<UIEnhancementShopContext>().CanBuy ? "Buy" : "Close");
                break;
            case OrderDeliveredState:
                ClickButton("Collect");
                break;
            case BriefingState:
                ClickButton("Play");
                break;
            case LevelResultState result:
                ClickButton(result.Data.IsCompleted ? "GoOn" : "Restart");
                break;
            case SecondChanceState:
                ClickButton("Close");
                break;
            case LevelFailedWarningState:
            case LevelState when GameSessionContext.Running?.State != SessionState.Play:
                Click(new(Screen.Width * 0.95f, Screen.Height * 0.3f));   // a message, which goes when something is clicked
                break;
            case not LevelState:
                PressEscapeAsync().Forget();   // an event that shows itself, or what it has brought
                break;
        }
    }

    void Tell(LevelResultState.LevelResult result)
    {
        Console.WriteLine($"{result.Level} {(result.IsCompleted ? "won" : "lost")}: {result.Reason} {result.Sender}, {result.Target?.CurrentValue}/{result.Target?.TargetValue}, "
            + $"{result.Stats.ServedWishes} of {result.Stats.BoundWishes} wishes, {result.Earnings.Earned.Total} of {result.Earnings.Possible.Total} bucks, {CoreHub.TimeTools.ModelTime:0} s");
        if (--_levelsLeft <= 0)
            App.Quit();
    }

    static void ClickButton(string path)
    {
        var button = CoreHub.ContextManager.Root2D.GetAllInChildren<Button>().LastOrDefault(button => button.SceneObject.Path.EndsWith("/" + path, StringComparison.Ordinal));
        if (button?.GetInParents<Canvas>(true)?.ViewCamera is { } camera && camera.WorldToScreen(button.Transform.Position) is var point)
            Click(new(point.X, point.Y));
    }

    static async Task PressEscapeAsync()
    {
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = Key.Escape });
        await Wait.NextFrame();
        DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = Key.Escape });
    }

    static void Click(Vector2 point) => ClickAsync(point).Forget();

    static async Task ClickAsync(Vector2 point)
    {
        DeviceEvents.Add(new(DeviceEventKind.MouseMoved) { Position = point });
        await Wait.NextFrame();
        DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = point });
        await Wait.NextFrame();
        await Wait.NextFrame();
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = point });
    }
}
