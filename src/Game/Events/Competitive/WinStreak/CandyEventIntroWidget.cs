using System.Threading;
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
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly CandyEventModel _model = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;

    const float JarSeconds = 0.5f, FlightDelay = 0.2f;

    /// <summary>Seconds without a lesson after which the jar comes. Lessons that present something begin after one at most.</summary>
    const float SecondsOfPlay = 1.2f;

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
        _candies.Value = _model.GetCandies();
        _winStreak.Value = _model.WinStreak.Value;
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
            await WaitForPlayAsync(token);
            SceneObject.SetActive(true);
            _jarState.SetValue(JarStateEnum.Idle, instant: true);
            await Wait.NextFrame(token);
            _jarState.Value = JarStateEnum.Open;
            await Wait.Seconds(JarSeconds, token);
            await LetCandiesFly(candies).WaitAsync(token);
        }
        finally
        {
            // The player gets what he has earned, also when a pause came between.
            if (CurrentSession == session)
                _currencies.SetBalance(CurrencyTypeEnum.Candies, candies, GenericOperationSource.Unknown);
        }
        await Wait.Seconds(JarSeconds, token);
        _jarState.Value = JarStateEnum.Close;
        await Wait.Seconds(JarSeconds, token);
        SceneObject.SetActive(false);
    }

    /// <summary>Waits until the player has read his goals, and has had a moment in which no lesson taught him anything.</summary>
    static async Task WaitForPlayAsync(CancellationToken token)
    {
        var played = 0f;
        while (played < SecondsOfPlay)
        {
            await Wait.NextFrame(token);
            // While a lesson speaks or lets the player look on, he cannot pause.
            var isPlaying = GameSessionContext.Running is { State: SessionState.Play } level
                && level.GameFeatures.IsEnabled(GameFeature.LevelPause);
            played = isPlaying ? played + Time.Delta : 0;
        }
    }

    Task LetCandiesFly(int candies)
    {
        var launch = new ParticleLaunchData(CurrencyTypeEnum.Candies, 0, candies);
        var flight = _bursts.CreateOperationFromTransform(launch, _source.Value ?? Transform, FlightDelay);
        flight.Flags |= ParticleLaunchOperationFlags.Highlight | ParticleLaunchOperationFlags.VibroMuted;
        _bursts.CaptureOperationTarget(flight);
        return _bursts.LaunchOperationBurstAsync(flight);
    }
}
