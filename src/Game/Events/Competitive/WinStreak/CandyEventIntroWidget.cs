using Binding;
using Engine;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Events;

/// <summary>At the start of a level the jar opens, and the sweets of the streak fly to the desk.</summary>
public sealed class CandyEventIntroWidget : BaseWidget
{
    const float JarSeconds = 0.5f, FlightDelay = 0.2f;

    public enum JarStateEnum
    {
        Idle = 0,
        Open = 1,
        Close = 2,
    }

    readonly IntProperty _candies = new(), _winStreak = new();
    readonly EnumProperty<JarStateEnum> _jarState = new();
    readonly TransformProperty _source = new();
    uint _servedSession;

    static uint CurrentSession => GameSessionContext.Running?.CurrentSessionId ?? 0;

    protected override void OnActivate()
    {
        base.OnActivate();
        var model = CoreHub.Models.Get<CandyEventModel>();
        (_candies.Value, _winStreak.Value) = (model.GetCandies(), model.WinStreak.Value);
        SceneObject.SetActive(false);
        // The window comes again after every pause; the sweets come once.
        var session = CurrentSession;
        if (_candies.Value == 0 || session == _servedSession)
            return;
        _servedSession = session;
        LaunchAsync(session, _candies.Value).Forget();
    }

    async Task LaunchAsync(uint session, int candies)
    {
        var token = GetOnDeactivateCancellationToken();
        try
        {
            await Wait.Until(static () => GameSessionContext.Running?.State == SessionState.Play, token);   // the goals are read first
            SceneObject.SetActive(true);
            _jarState.SetValue(JarStateEnum.Idle, instant: true);
            await Wait.NextFrame(token);
            _jarState.Value = JarStateEnum.Open;
            await Wait.Seconds(JarSeconds, token);
            await LetCandiesFly(candies).WaitAsync(token);
        }
        finally
        {
            // Also when a pause came between: what the player has earned he gets.
            if (CurrentSession == session)
                CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Candies, candies, GenericOperationSource.Unknown);
        }
        await Wait.Seconds(JarSeconds, token);
        _jarState.Value = JarStateEnum.Close;
        await Wait.Seconds(JarSeconds, token);
        SceneObject.SetActive(false);
    }

    Task LetCandiesFly(int candies)
    {
        var bursts = CoreHub.ContextManager.Get<BurstParticlesController>();
        var flight = bursts.CreateOperationFromTransform(new ParticleLaunchData(CurrencyTypeEnum.Candies, 0, candies), _source.Value ?? Transform, FlightDelay);
        flight.Flags |= ParticleLaunchOperationFlags.Highlight | ParticleLaunchOperationFlags.VibroMuted;
        bursts.CaptureOperationTarget(flight);
        return bursts.LaunchOperationBurstAsync(flight);
    }
}
