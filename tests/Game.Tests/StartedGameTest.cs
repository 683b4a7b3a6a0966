using System.Linq;
using Engine;
using Game.Clients;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests;

/// <summary>The whole game, in the main menu. Nobody teaches: tests of lessons call <see cref="LetLessonsCome"/>.</summary>
public abstract class StartedGameTest : GameTest
{
    protected StartedGameTest()
    {
        GameProgram.StartWithoutLessons();
        WaitFor<MainMenuState>();
        CoreHub.Models.Get<PlayerModel>().SetPlanOfferShows(1);   // the player has seen the offer, which would come from level 26 on
    }

    protected static void LetLessonsCome() => Window<TutorialContext>().Teach();

    /// <summary>Plays until the state stands and nothing covers it.</summary>
    protected static void WaitFor<T>() where T : BaseState
    {
        GameLoop.Play(0.1);
        PlayUntil(StatesManager.IsSettledIn<T>, seconds: 0.1);
    }

    /// <summary>Plays until the game has started, whatever opens over the menu by itself.</summary>
    protected static void WaitForStart() =>
        PlayUntil(static () => StatesManager.GameStarted && !CoreHub.LoadingScreen.IsActive, seconds: 0.1);

    protected static T Window<T>() where T : BaseContext => CoreHub.ContextManager.Get<T>();

    /// <summary>The goals and new equipment are shown first.</summary>
    protected static void WaitForPlay()
    {
        var session = Window<GameSessionContext>();
        for (var i = 0; i < 40 && (session.State != SessionState.Play || session.AgentManager.IsInputBlocked.Value); i++)
            GameLoop.Play(0.5);
        Assert.Equal(SessionState.Play, session.State);
    }

    protected static void StartLevel(int restaurant, int level)
    {
        CoreHub.States.Open<LevelState>(new LevelState.StartData(restaurant, level));
        WaitFor<LevelState>();
    }

    /// <summary>Lets a guest come to the level that is played, and want just that.</summary>
    protected static void AddGuest(params WishStep[] wishes)
    {
        var session = Window<GameSessionContext>().Session!;
        var o = new SceneObject("Guest");
        o.Add<WalkerAI>();
        var (view, guest) = (o.Add<ClientView>(), o.Add<Client>());
        view.Agent = o.Add<WalkerNavigationAgent>();
        guest.Initialize(view, Guid.NewGuid().ToString(), wishes, null, session);
        ((ClientSpawner)session.Clients).Add(guest);
    }

    /// <summary>The player has begun a level since: windows may open over the menu by themselves again.</summary>
    protected static void PassLevel() =>
        GameEvents.Running!.OnLevelStart.Invoke(new(CoreHub.Models.Get<ProgressModel>().Current.Value));

    /// <summary>Seconds from one tap to the next: of somebody in a hurry, and of slower people.</summary>
    protected static readonly double[] Rhythms = [0.3, 0.45, 0.6, 0.8, 1, 1.2];

    /// <summary>Taps once, and waits until the next tap of that rhythm.</summary>
    protected static void Tap(Vector2 place, double rhythm)
    {
        DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = place });
        GameLoop.Play(0.05);
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = place });
        GameLoop.Play(rhythm - 0.05);
    }

    /// <summary>Taps a button of a window as a player does: where it lies, and when it is bright. Tells the place.</summary>
    protected static Vector2 TapButton<T>(string name) where T : BaseUIContext
    {
        var button = Window<T>().GetAllInChildren<Button>().Single(button => button.Name == name);
        for (var i = 0; i < 30 && button.GetInParents<Costly>() is { IsReady: false }; i++)
            GameLoop.Play(0.1);
        var place = PlaceOf(button);
        Tap(place, 0.1);
        return place;
    }

    /// <summary>Closes all windows, and whatever wanted to open by itself.</summary>
    protected static void ReturnToMenu()
    {
        CoreHub.GameScheduler.Clear();
        CoreHub.States.ClearStack();
        CoreHub.States.SwitchToMainMenu(addToStack: true);
        WaitFor<MainMenuState>();
        GameLoop.Play(1);
    }

    /// <summary>True when a tap at that place would meet the button, and nothing before it.</summary>
    protected static bool IsInFront(Button button, Vector2 place)
    {
        List<PointerHit> hits = [];
        EventSystem.Current!.RaycastAll(new() { Position = place }, hits);
        return hits is [{ Object: { } first }, ..] && first.GetInParents<Button>() == button;
    }

    protected static Vector2 PlaceOf(Component control)
    {
        var place = control.GetInParents<Canvas>()!.ViewCamera!.WorldToScreen(control.Transform.Position);
        return new(place.X, place.Y);
    }

    protected static void Press(Key key)
    {
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = key });
        GameLoop.Play(0.05);
        DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = key });
        GameLoop.Play(0.05);
    }
}
