using Engine;
using Game.Models;
using Game.Startup;
using Game.World;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Diamonds that fly to their counter in the main menu, and the effects of the room behind it, again and again.</summary>
sealed class FlightsPage : Behaviour
{
    const int Prize = 200;

    [DrawnAs("gallery/flights")]
    static void Show()
    {
        GameProgram.StartWithoutLessons();
        new SceneObject("Flights").Add<FlightsPage>();
    }

    protected override void OnStart() => RepeatAsync().Forget();

    static async Task RepeatAsync()
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        var purse = CoreHub.Models.Get<CurrencyModel>();
        var bursts = CoreHub.ContextManager.Get<BurstParticlesController>();
        var effects = CoreHub.ContextManager.Get<WorldParticlesController>();
        while (true)
        {
            await Wait.Seconds(1);
            var balance = purse.GetBalance(CurrencyTypeEnum.Hard);
            purse.Add(CurrencyTypeEnum.Hard, Prize, GenericOperationSource.Unknown);
            effects.PlayAsync(WorldParticleTypeEnum.Sparks, new(-5, -1.5f, -8)).Forget();
            effects.PlayAsync(WorldParticleTypeEnum.Frost, new(-3, -1.5f, -8)).Forget();
            effects.PlayAsync(WorldParticleTypeEnum.Wow, new(4.5f, -1.5f, -8)).Forget();
            var flight = new ParticleLaunchData(CurrencyTypeEnum.Hard, balance, balance + Prize);
            await bursts.LaunchBurstFromScreenPositionAsync(flight, CoreHub.FloatingHintManager.ViewportToScreen(new(0.5f, 0.45f, 0)));
        }
    }
}
