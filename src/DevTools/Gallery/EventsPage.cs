using Engine;
using Game.Events;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Events in the real game, at the moments that are worth a look.</summary>
static class EventsPage
{
    static readonly LevelId _opened = new(2, 10);   // everything has opened by then

    /// <summary>The piggy bank with so many coins: "piggy-bank#1200".</summary>
    [DrawnAs("piggy-bank")]
    static void ShowPiggyBank(string coins) => OpenAsync<PiggyBankState>(() =>
    {
        CoreHub.Models.Get<PiggyBankModel>().SetStored(int.TryParse(coins, out var amount) ? amount : 640);
    }).Forget();

    /// <summary>The menu when coins fall into the piggy bank, after which it asks to be opened.</summary>
    [DrawnAs("piggy-bank/coins")]
    static void FeedPiggyBank() => OpenAsync<MainMenuState>(static () =>
    {
        var bank = CoreHub.Models.Get<PiggyBankModel>();
        bank.MarkWindowShown();
        CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;
        bank.SetStored(580);
        bank.AddPending(45, GenericOperationSource.DebugConsole);
    }).Forget();

    /// <summary>The news of the sweet streak.</summary>
    [DrawnAs("candies")]
    static void ShowCandies() => OpenAsync<CandyEventState>(static () => { }).Forget();

    /// <summary>A level that begins after three won ones, played by somebody else: "candies/level#2-10".</summary>
    [DrawnAs("candies/level")]
    static void PlayWithCandies(string level)
    {
        PlayPage.Watch(level);
        BeginStreakAsync().Forget();

        static async Task BeginStreakAsync()
        {
            await Wait.Until(static () => StatesManager.IsSettled);
            CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;
            CoreHub.ContextManager.Get<StorageContext>().Get<PlayerSaveData>().WinStreak.Value = CandyEventModel.MaxStreak;
        }
    }

    /// <summary>The game in the menu of a player who knows nothing of all events yet.</summary>
    static async Task OpenAsync<T>(Action prepare) where T : BaseState
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        FastForward.To(_opened);
        prepare();
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
        if (typeof(T) == typeof(MainMenuState))
            return;
        await CoreHub.States.WaitForState<MainMenuState>();
        CoreHub.GameScheduler.Clear();   // nothing else shall open by itself
        CoreHub.States.Open<T>();
    }
}
