using System.Linq;
using Engine;
using Game;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// Opens the windows over the main menu one after the other, three seconds each from the sixth second on, for a look at all of them in
/// another language or on another screen: "windows", or some of them: "windows#Shop,Settings".
/// </summary>
public static class WindowsPage
{
    const float First = 6, Each = 3;   // seconds
    const int Medals = 30, MissingLives = 3;
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;

    static readonly LevelId _level = new(2, 10);

    [DrawnAs("windows")]
    static void Show(string names)
    {
        GameProgram.StartWithoutLessons();
        ShowAsync(names).Forget();
    }

    static async Task ShowAsync(string names)
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        var all = FindWindows();
        var chosen = names == "" ? all : Array.ConvertAll(names.Split(','), Cheats.FindState);
        for (var i = 0; i < chosen.Length; i++)
        {
            await Wait.Until(() => Time.Now >= First + i * Each);
            CoreHub.GameScheduler.Clear();   // nothing else shall open by itself
            Prepare(chosen[i]);
            Log.Message($"{First + i * Each}: {chosen[i].Name}");
            CoreHub.States.Switch(chosen[i], addToStack: true);
            await Wait.Until(() => Time.Now >= First + (i + 1) * Each - 0.5);
            CoreHub.States.SwitchToMainMenu();
        }
    }

    /// <summary>Finds all windows, for a player who has come so far that there is something in each. None opens by itself then.</summary>
    public static BaseState[] FindWindows()
    {
        FastForward.To(_level);
        CoreHub.Models.Get<PiggyBankModel>().SetStored(640);
        CoreHub.States.Get<StartState>().GameFeatures.Lock(typeof(WindowsPage), GameFeature.UIAutoWindows);
        Cheats.BeginEvents();
        if (!CoreHub.Models.Get<BattlepassModel>().HasRewardsToCollect(isGolden: false))
            SeasonPage.Earn(Medals);
        CoreHub.Models.Get<PlayerModel>().AddLives(-MissingLives, Reason);
        return [.. CoreHub.States.States.Where(static s => IsWindow(s))];
    }

    static bool IsWindow(BaseState state) => state is not (
        EmptyState or StartState or MainMenuState or LevelState or PauseState or LevelResultState
        or LevelFailedWarningState or SecondChanceState or CutsceneState or ItemTransferState);

    /// <summary>Gives the window something to show.</summary>
    public static void Prepare(BaseState state)
    {
        switch (state)
        {
            case CustomDialogState:
                CoreHub.States.SetStateData<CustomDialogState>(new CustomDialogState.DialogData(LocKeys.UI.WindowRestartMessage.Localize(),
                    [new(true, LocKeys.Common.No.Localize(), true, null), new(false, LocKeys.Common.Yes.Localize(), true, null)]));
                break;
            case ExtraBoostsState:
                CoreHub.States.SetStateData<ExtraBoostsState>(new ExtraBoostsState.OfferData(false, BoostTypeEnum.FreezeClients, null));
                break;
            case RewardState:
                var database = CoreHub.ContextManager.Get<DatabasesContext>().RewardsDB;
                var reward = new RewardAmount(database.GetByAlias("Hard"), new(40)).Resolve();
                reward.Redeem(Reason);
                var entries = RewardState.MakeEntries([reward]);
                CoreHub.States.SetStateData<RewardState>(new RewardState.RewardData(entries, RewardSource.Golden));
                break;
        }
    }
}
