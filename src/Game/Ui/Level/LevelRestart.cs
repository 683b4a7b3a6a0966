using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>The ways back to the beginning of a level, for all windows that offer them.</summary>
public static class LevelRestart
{
    /// <summary>Without enough lives the player is first asked how to get one.</summary>
    /// <param name="lives">2 while a level runs: leaving it costs the first.</param>
    public static void WithLife(Action restart, int lives = 1)
    {
        if (CoreHub.Models.Get<PlayerModel>().Lives.Value >= lives)
        {
            restart();
            return;
        }
        CoreHub.States.SetStateData<ExtraLivesState>(new ExtraLivesData(pauseGame: true, restart));
        CoreHub.States.Switch<ExtraLivesState>(addToStack: true);
    }

    /// <summary>The main menu passes behind the blind.</summary>
    public static void ThroughBriefing()
    {
        var shutters = CoreHub.ShutterController;
        CoreHub.States.Delayers.Add(() => shutters.Get<LogoShutterNode>().Activate(instant: false, autoClose: false));
        var data = new MainMenuData(CoreHub.States.Get<LevelState>().Data?.Level ?? CoreHub.Models.Get<ProgressModel>().Current.Value) { OpenBriefing = true };
        data.MenuShown += () => shutters.Run(shutters.DeactivateAll(deactivatePersistent: true));
        CoreHub.States.SetStateData<MainMenuState>(data);
        CoreHub.States.SwitchToMainMenu(addToStack: true);
    }

    public static void AtOnce()
    {
        CoreHub.States.Delayers.Add(static () => CoreHub.ShutterController.Get<FaderShutterNode>().Activate(instant: false, autoClose: true));
        CoreHub.States.Get<LevelState>().Restart();
        CoreHub.States.Switch<LevelState>(addToStack: true);
    }
}
