using System.Globalization;
using Engine;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The offer of lives to a player who has two of them, or another number: "lives#0".</summary>
sealed class LivesPage : Behaviour
{
    int _lives = 2;

    [DrawnAs("lives")]
    static void Show(string lives)
    {
        GameProgram.StartWithoutLessons();
        var page = new SceneObject("Lives").Add<LivesPage>();
        if (int.TryParse(lives, CultureInfo.InvariantCulture, out var count))
            page._lives = count;
    }

    protected override void OnStart() => BeginAsync().Forget();

    async Task BeginAsync()
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        var player = CoreHub.Models.Get<PlayerModel>();
        player.AddLives(_lives - player.Lives.Value, GenericOperationSource.DebugConsole);
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, 500, GenericOperationSource.DebugConsole);
        CoreHub.States.Open<ExtraLivesState>();
    }
}
