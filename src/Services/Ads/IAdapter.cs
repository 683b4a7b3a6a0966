using Engine;

namespace Services.Ads;

/// <summary>Shows advertisements for the game. Every one that is asked for a reward has exactly one result.</summary>
public interface IAdapter
{
    event Action<AdRevenue>? AdRevenue;

    event Action<RewardedVideoResult>? RewardedResult;

    /// <summary>The player sees an advertisement instead of the game.</summary>
    IReadOnlyReactiveValue<bool> IsAdOpen { get; }

    IReadOnlyReactiveValue<bool> IsRewardedReady { get; }

    IReadOnlyReactiveValue<bool> IsInterstitialReady { get; }

    void Init();

    /// <param name="placement">What the player gets the reward for.</param>
    void ShowRewardedVideo(string placement);

    /// <summary>Shows an advertisement between two levels, if one is ready.</summary>
    void ShowInterstitialVideo(string placement);

    /// <summary>Acts for that long as if there were no advertisements.</summary>
    void ForceDisableAdsAvailability(float seconds);

    void OnApplicationPause(bool isPaused);

    /// <summary>The network's own view for developers.</summary>
    void DebugAds();
}
