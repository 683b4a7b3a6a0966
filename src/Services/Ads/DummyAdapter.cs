using System.Reactive.Disposables;
using Engine;

namespace Services.Ads;

/// <summary>
/// Stands in for a network where nothing shall be seen: every advertisement is over at once, and the next one is ready after a while.
/// </summary>
public sealed class DummyAdapter : IAdapter
{
    const float LoadSeconds = 5;

    readonly ReactiveValue<bool> _isRewardedReady = new(true), _isInterstitialReady = new(true), _isAdOpen = new();
    readonly SerialDisposable _loading = new();

    public event Action<AdRevenue>? AdRevenue { add { } remove { } }

    public event Action<RewardedVideoResult>? RewardedResult;

    /// <summary>How the next advertisements for a reward come out.</summary>
    public Func<string, RewardedVideoResult> Outcome { get; set; } = RewardedVideoResult.Success;

    public IReadOnlyReactiveValue<bool> IsAdOpen => _isAdOpen;

    public IReadOnlyReactiveValue<bool> IsRewardedReady => _isRewardedReady;

    public IReadOnlyReactiveValue<bool> IsInterstitialReady => _isInterstitialReady;

    public void Init() { }

    public void ShowRewardedVideo(string placement)
    {
        _isAdOpen.Value = true;
        RewardedResult?.Invoke(Outcome(placement));
        _isAdOpen.Value = false;
        ForceDisableAdsAvailability(LoadSeconds);
    }

    public void ShowInterstitialVideo(string placement)
    {
        _isAdOpen.Value = true;
        _isAdOpen.Value = false;
    }

    public void ForceDisableAdsAvailability(float seconds)
    {
        _isRewardedReady.Value = false;
        _loading.Disposable = FrameStreams.Timer(seconds, clock: GameTime.Unscaled).Subscribe(_ => _isRewardedReady.Value = true);
    }

    public void OnApplicationPause(bool isPaused) { }

    public void DebugAds() { }
}
