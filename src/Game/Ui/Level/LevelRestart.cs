using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>Leads back to the beginning of a level, for all windows that offer it.</summary>
public static class LevelRestart
{
    /// <summary>Begins the level if the player has enough lives, and otherwise offers him some first.</summary>
    /// <param name="lives">The lives that he needs. They are 2 while a level runs, for leaving it costs one.</param>
    public static void WithLife(Action restart, int lives = 1)
    {
        if (CoreHub.Models.Get<PlayerModel>().Lives.Value >= lives)
        {
            restart();
            return;
        }
        CoreHub.States.Open<ExtraLivesState>(new ExtraLivesData(pauseGame: true, restart));
    }

    /// <summary>Leads to the briefing over the main menu, which comes behind the closed blind.</summary>
    public static void ThroughBriefing()
    {
        var shutters = CoreHub.ShutterController;
        CoreHub.States.Delayers.Add(() => shutters.Get<LogoShutterNode>().Activate(instant: false, autoClose: false));
        var level = CoreHub.States.Get<LevelState>().Data?.Level ?? CoreHub.Models.Get<ProgressModel>().Current.Value;
        var data = new MainMenuData(level) { OpenBriefing = true };
        data.MenuShown += () => shutters.Run(shutters.DeactivateAll(deactivatePersistent: true));
        CoreHub.States.SetStateData<MainMenuState>(data);
        CoreHub.States.SwitchToMainMenu(addToStack: true);
    }

    public static void AtOnce()
    {
        var fader = CoreHub.ShutterController.Get<FaderShutterNode>();
        CoreHub.States.Delayers.Add(() => fader.Activate(instant: false, autoClose: true));
        CoreHub.States.Get<LevelState>().Restart();
        CoreHub.States.Open<LevelState>();
    }
}
