using Engine;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The game, straight in its first level, or in another one: "play#2-35".</summary>
sealed class PlayPage : Behaviour
{
    const int Saved = 500;

    LevelId _level = LevelId.First;

    [DrawnAs("play")]
    static void Show(string level)
    {
        GameProgram.Start();
        var page = new SceneObject("Play").Add<PlayPage>();
        if (LevelId.TryParse(level, out var id))
            page._level = id;
    }

    /// <summary>The same, and somebody else plays: "watch#1-3".</summary>
    [DrawnAs("watch")]
    internal static void Watch(string level)
    {
        Show(level);
        new SceneObject("Player").Add<AutoPlayer>();
    }

    /// <summary>The game from its start; you go through its windows and somebody else plays the levels.</summary>
    [DrawnAs("helped")]
    static void Help()
    {
        GameProgram.Start();
        new SceneObject("Player").Add<AutoPlayer>();
    }

    /// <summary>The main menu of a player who has come to that level: "menu#1-6".</summary>
    [DrawnAs("menu")]
    static void ShowMenu(string level)
    {
        GameProgram.Start();
        OpenMenuAsync(LevelId.TryParse(level, out var id) ? id : LevelId.First).Forget();

        static async Task OpenMenuAsync(LevelId level)
        {
            await Wait.Until(static () => StatesManager.GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive);
            GoTo(level);
            CoreHub.States.Get<MainMenuState>().Restart();
            CoreHub.States.SwitchToMainMenu();
        }
    }

    protected override void OnStart() => BeginAsync().Forget();

    async Task BeginAsync()
    {
        await Wait.Until(static () => StatesManager.GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive);
        GoTo(_level);
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(_level));
        CoreHub.States.Switch<LevelState>(addToStack: true);
    }

    /// <summary>The player has come exactly so far, and has the equipment for it, some boosts and some coins.</summary>
    internal static void GoTo(LevelId level)
    {
        var progress = CoreHub.Models.Get<ProgressModel>();
        for (var restaurant = 1; restaurant <= level.Restaurant; restaurant++)
            progress.SetRestaurantUnlocked(restaurant, true);
        progress.SetLevelCompleted(level, false);
        if (level.Level > 1)
            progress.SetLevelCompleted(level with { Level = level.Level - 1 }, true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(level));
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, Saved, GenericOperationSource.DebugConsole);
        foreach (var boost in Enum.GetValues<BoostTypeEnum>())
            if (boost != BoostTypeEnum.Unknown)
                CoreHub.Models.Get<BoostsModel>().SetCount(boost, 3, GenericOperationSource.Unknown);
    }
}
