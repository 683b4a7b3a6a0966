using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Shop;

/// <summary>
/// Counts the films that were watched for a lot. After some of them in a row the lot rests for a while, and so it does after fewer
/// when nobody comes back for more.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class ShopModel : BaseModel
{
    [InjectMark] readonly ShopData _record = null!;
    [InjectMark] readonly FormulasEvaluator _formulas = null!;
    readonly SerialDisposable _nextReset = new();

    public int MaxSequentialAds => (int)_formulas.Evaluate(FormulaId.MaxSequentialAdsPerLot);

    /// <summary>In seconds.</summary>
    public float AdsCooldown => (float)_formulas.Evaluate(FormulaId.AdsLotCooldown);

    public PurchaseCountStamp GetStamp(string lot) => _record.AdViews.TryGetValue(lot, out var stamp) ? stamp : default;

    public bool CanWatchAd(string lot) => GetStamp(lot).Count < MaxSequentialAds;

    public void RegisterAdView(string lot) => _record.AdViews[lot] = GetStamp(lot).Incremented(CoreHub.Time.Now);

    /// <summary>The present one at once, then every change.</summary>
    public IObservable<PurchaseCountStamp> ObserveStamp(string lot) =>
        ((IChanging)_record.AdViews).Changed.Select(_ => GetStamp(lot)).StartWith(GetStamp(lot)).DistinctUntilChanged();

    /// <summary>Lots that have rested long enough begin anew.</summary>
    public void ResetExpired()
    {
        foreach (var (lot, stamp) in _record.AdViews.ToArray())
            if (stamp.Count > 0 && EndOf(stamp) <= CoreHub.Time.Now)
                _record.AdViews[lot] = default;
    }

    protected override void OnStart()
    {
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => ScheduleReset());
        ScheduleReset();
    }

    void ScheduleReset()
    {
        var earliest = DateTime.MaxValue;
        foreach (var (_, stamp) in _record.AdViews)
            if (stamp.Count > 0 && EndOf(stamp) < earliest)
                earliest = EndOf(stamp);
        if (earliest < DateTime.MaxValue)
            _nextReset.Disposable = CoreHub.Time.Schedule(earliest, ResetExpired);
    }

    /// <summary>Whoever has set his clock back does not wait for a time that may never come.</summary>
    DateTime EndOf(PurchaseCountStamp stamp) => stamp.Time > CoreHub.Time.Now ? CoreHub.Time.Now : stamp.Time.AddSeconds(AdsCooldown);
}
