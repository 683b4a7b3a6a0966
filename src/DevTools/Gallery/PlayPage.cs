using Engine;
using Game.Level;
using Game.Models;
using Game.Startup;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The game, straight in its first level, or in another one: "play#2-35".</summary>
sealed class PlayPage : Behaviour
{
    LevelId _level = LevelId.First;

    [DrawnAs("play")]
    static void Show(string level)
    {
        GameProgram.Start();
        var page = new SceneObject("Play").Add<PlayPage>();
        if (LevelId.TryParse(level, out var id))
            page._level = id;
    }

    protected override void OnStart() => BeginAsync().Forget();

    async Task BeginAsync()
    {
        await Wait.Until(static () => StatesManager.GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive);
        // As if he had played until there, for he has the equipment of his level.
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(_level with { Level = _level.Level - 1 }, true);
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(_level));
        CoreHub.States.Switch<LevelState>(addToStack: true);
    }
}
