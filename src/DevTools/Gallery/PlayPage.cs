using Engine;
using Game.Level;
using Game.Startup;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The game, straight in its first level.</summary>
sealed class PlayPage : Behaviour
{
    [DrawnAs("play")]
    static void Show()
    {
        GameProgram.Start();
        new SceneObject("Play").Add<PlayPage>();
    }

    protected override void OnStart() => BeginAsync().Forget();

    static async Task BeginAsync()
    {
        await Wait.Until(static () => StatesManager.GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive);
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(1, 1));
        CoreHub.States.Switch<LevelState>(addToStack: true);
    }
}
