using Engine;
using Game.Events;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// The season menu at a moment of its season: "season#start", "season#medals" (four steps are about to be reached), "season#golden",
/// "season#full" and "season#end"; "season#end-golden" has only golden prizes left, "season#end-ticket" the golden ticket, and
/// "season#end-empty" no prize. "season#menu" shows medals arriving in the main menu, "season#ticket" the offer of the golden side.
/// </summary>
static class SeasonPage
{
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;

    static BattlepassModel Pass => CoreHub.Models.Get<BattlepassModel>();

    [DrawnAs("season")]
    static void Show(string moment)
    {
        GameProgram.StartWithoutLessons();
        OpenAsync(moment).Forget();
    }

    static async Task OpenAsync(string moment)
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 12), true);
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Hard, 400, Reason);
        Prepare(moment);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, 13)));
        CoreHub.States.Get<MainMenuState>().Restart();
        if (moment is "menu" || moment.StartsWith("end", StringComparison.Ordinal))
            return;   // the menu shows them by itself
        await Wait.NextFrame();
        await CoreHub.States.WaitForState<MainMenuState>();
        CoreHub.States.Open<BattlepassState>();
        if (moment != "ticket")
            return;
        await CoreHub.States.WaitForState<BattlepassState>();
        UIBattlepassPremiumContext.Show();
    }

    static void Prepare(string moment)
    {
        switch (moment)
        {
            case "menu":
                Earn(9);
                Pass.AddMedals(3, Reason);
                break;
            case "medals":
                Earn(9);
                Pass.AddMedals(34, Reason);
                Pass.ApplyPendingMedals();
                break;
            case "golden" or "ticket":
                Earn(100);
                Pass.SetVipActive(moment == "golden", Reason);
                Collect(upTo: 8);
                break;
            case "full":
                Earn(414);
                Pass.SetVipActive(true, Reason);
                Collect(upTo: 29);
                break;
            case "end" or "end-golden" or "end-ticket" or "end-empty":
                Pass.SetVipActive(moment is "end-ticket" or "end-empty", Reason);
                Earn(60);
                Collect(upTo: moment is "end-golden" or "end-empty" ? 30 : 3);
                Pass.SetCurrentSeason(Pass.CurrentSeason.Value - 1);
                break;
            default:
                Earn(2);
                break;
        }
    }

    internal static void Earn(int medals)
    {
        Pass.AddMedals(medals, Reason);
        Pass.ApplyPendingMedals();
        Pass.TryTierUp(out _);
    }

    static void Collect(int upTo)
    {
        foreach (var tier in Pass.Season.Value.Config.AllTiers)
            if (tier.Number <= upTo)
            {
                Pass.CollectTier(tier, isGolden: false);
                Pass.CollectTier(tier, isGolden: true);
            }
    }
}
