using Engine;
using SVCore;

namespace Game.Shop;

/// <summary>Knows how many advertisements the player has watched to the end, and when he can have each reward for them again.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class AdsModel : BaseModel
{
    [InjectMark] readonly AdsSaveData _record = null!;

    public IReadOnlyReactiveValue<int> WatchedAdsCount => _record.WatchedAdsCount;

    public void AddWatchedAd() => _record.WatchedAdsCount.Value++;

    public DateTime GetNextRefreshTime(AdLotKind lot) =>
        _record.NextRefreshTimes.TryGetValue(lot, out var time) ? time : DateTime.MinValue;
}
