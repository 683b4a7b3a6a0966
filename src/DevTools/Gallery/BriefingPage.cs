using Engine;
using Game.Events;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The briefing of the first level, or of another one, for a player with many coins: "briefing#2-35".</summary>
sealed class BriefingPage : Behaviour
{
    const int Coins = 1000;

    LevelId _level = LevelId.First;

    [DrawnAs("briefing")]
    static void Show(string level)
    {
        GameProgram.StartWithoutLessons();
        var page = new SceneObject("Briefing").Add<BriefingPage>();
        if (LevelId.TryParse(level, out var id))
            page._level = id;
    }

    protected override void OnStart() => BeginAsync().Forget();

    async Task BeginAsync()
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, Coins, GenericOperationSource.Unknown);
        FastForward.To(_level);
        CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;
        CoreHub.Models.Get<CandyEventModel>().Begin();
        CoreHub.States.Open<MainMenuState>();
        await Wait.Until(static () => !CoreHub.States.IsBusy);
        CoreHub.States.Open<BriefingState>();
    }
}
