using Engine;

namespace Services.Ads;

/// <summary>Whoever shows advertisements, as the game sees him. Every film that is asked for has exactly one result.</summary>
public interface IAdapter
{
    event Action<AdRevenue>? AdRevenue;

    event Action<RewardedVideoResult>? RewardedResult;

    /// <summary>The player sees an advertisement instead of the game.</summary>
    IReadOnlyReactiveValue<bool> IsAdOpen { get; }

    IReadOnlyReactiveValue<bool> IsRewardedReady { get; }

    IReadOnlyReactiveValue<bool> IsInterstitialReady { get; }

    void Init();

    /// <param name="placement">For what the player gets a reward.</param>
    void ShowRewardedVideo(string placement);

    /// <summary>Does nothing when none is ready.</summary>
    void ShowInterstitialVideo(string placement);

    /// <summary>As if there were nothing to show, for that long.</summary>
    void ForceDisableAdsAvailability(float seconds);

    void OnApplicationPause(bool isPaused);

    /// <summary>The network's own view for developers.</summary>
    void DebugAds();
}
