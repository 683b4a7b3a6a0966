using Engine;
using Engine.Streams;
using Game.Clients;
using SVCore;

namespace Game.Equipment;

/// <summary>Shows over its own place how much time something still takes, while it takes any.</summary>
public class TimerView : Behaviour, IHintSource
{
    const int PoolCount = 16;

    /// <summary>Seconds that the bubble takes to pop up.</summary>
    public float FadeDuration = 0.3f;

    public TimerBubble? TimerTemplate;

    IDisposable? _source;
    IReadOnlyTimer? _timer;
    TimerBubble? _bubble;

    /// <summary>Shows the timer that was told last, and nothing when that is none.</summary>
    public void Configure(IObservable<IReadOnlyTimer?> timers)
    {
        _source?.Dispose();
        _source = timers.Subscribe(timer => _timer = timer);
    }

    public void Configure(IReadOnlyTimer? timer) => Configure(Observable.Return(timer));

    void IHintSource.PrepareHints() => PlacementHints.Of(TimerTemplate, PoolCount);

    protected override void OnWake() => Initialize();

    protected virtual void Initialize() { }

    /// <summary>Gives the share of the time that is left, from 1 to 0. Nothing is shown at either end.</summary>
    protected virtual float GetProgress(IReadOnlyTimer? timer) =>
        timer is null or { IsExpired: true } or { IsDisposed: true } ? 0 : (float)(timer.Remaining / timer.Duration);

    protected override void OnUpdate()
    {
        var progress = GetProgress(_timer);
        SetShown(progress is > 0 and < 1);
        _bubble?.SetPhase(progress).SetSpeedUp(_timer!.IsModified != TimerModification.None);
    }

    void SetShown(bool isShown)
    {
        if (isShown == (_bubble != null))
            return;
        if (isShown)
            _bubble = PlacementHints.Of(TimerTemplate, PoolCount).HangOver(Transform, 1 / FadeDuration);
        else
            HideBubble();
    }

    void HideBubble()
    {
        if (_bubble.IsAlive())
            _bubble.Release();
        _bubble = null;
    }

    protected override void OnDisable() => HideBubble();

    protected override void OnDestroy() => _source?.Dispose();
}
