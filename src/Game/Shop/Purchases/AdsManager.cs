using System.Reactive.Linq;
using Engine;
using Varnholt.Tools;

namespace Game.Shop;

public enum RewardedVideoResultEnum
{
    Success = 0,
    Cancelled = 1,
    Error = 2,
}

public sealed record RewardedVideoResult(RewardedVideoResultEnum Result, string? Error, string Placement)
{
    public bool IsSuccess => Result == RewardedVideoResultEnum.Success;
}

/// <summary>Whoever shows films. On a computer there is nobody, unless somebody sets one.</summary>
public interface IAdAdapter
{
    IReadOnlyReactiveValue<bool> IsRewardedReady { get; }

    Task<RewardedVideoResult> ShowRewardedVideo(string placement);
}

/// <summary>The way to films that are watched for a reward. Who has paid for quiet gets the reward without the film.</summary>
public sealed class AdsManager
{
    readonly ReactiveValue<IAdAdapter?> _adapter = new();
    readonly ReactiveValue<bool> _isFreeAds = new();

    static AdsManager() => GameLoop.OnReset(static () => Instance = new());

    public static AdsManager Instance { get; private set; } = new();

    public IAdAdapter? Adapter { get => _adapter.Value; set => _adapter.Value = value; }

    public bool IsFreeAds => _isFreeAds.Value;

    public IReadOnlyReactiveValue<bool> IsFreeAdsProp => _isFreeAds;

    public bool IsRewardedReady => IsFreeAds || Adapter is { IsRewardedReady.Value: true };

    /// <summary>The present answer at once, then every change.</summary>
    public IObservable<bool> ObserveRewardedReady() => _adapter.Select(static adapter => adapter?.IsRewardedReady ?? Observable.Return(false)).Switch()
        .CombineLatest(_isFreeAds, static (isReady, isFree) => isReady || isFree).DistinctUntilChanged();

    public void SetFreeAds(bool isFree) => _isFreeAds.Value = isFree;

    public async Task<RewardedVideoResult> ShowRewardedVideo(string placement)
    {
        if (IsFreeAds)
            return new(RewardedVideoResultEnum.Success, null, placement);
        if (IsRewardedReady)
            return await Adapter!.ShowRewardedVideo(placement);
        Prod.LogWarning("Rewarded video is not ready");
        return new(RewardedVideoResultEnum.Error, "Rewarded video is not ready", placement);
    }
}
