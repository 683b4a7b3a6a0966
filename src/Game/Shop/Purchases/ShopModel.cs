using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Shop;

/// <summary>
/// Counts purchases, and the advertisements that were watched for each lot. After some of them the lot rests for a while. Its count
/// begins anew when nobody has watched any for as long.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class ShopModel : BaseModel
{
    [InjectMark] readonly ShopData _record = null!;
    [InjectMark] readonly FormulasEvaluator _formulas = null!;

    readonly SerialDisposable _nextReset = new();

    /// <summary>How often the player has paid for something with this save, on whichever computer.</summary>
    public int PurchaseCount => _record.PurchaseCount.Value;

    public int MaxSequentialAds => (int)_formulas.Evaluate(FormulaId.MaxSequentialAdsPerLot);

    /// <summary>How long a lot rests, in seconds.</summary>
    public float AdsCooldown => (float)_formulas.Evaluate(FormulaId.AdsLotCooldown);

    public PurchaseCountStamp GetStamp(string lot) => _record.AdViews.TryGetValue(lot, out var stamp) ? stamp : default;

    /// <summary>
    /// Counts a purchase for money. Prices in the game's own currencies are counted as they are taken, and so saved together with them.
    /// </summary>
    public void CountPurchase() => _record.PurchaseCount.Value++;

    public bool CanWatchAd(string lot) => GetStamp(lot).Count < MaxSequentialAds;

    public void RegisterAdView(string lot) => _record.AdViews[lot] = GetStamp(lot).Incremented(CoreHub.Time.Now);

    /// <summary>What was watched for a lot: told at once, and after every change.</summary>
    public IObservable<PurchaseCountStamp> ObserveStamp(string lot) =>
        ((IChanging)_record.AdViews).Changed.Select(_ => GetStamp(lot)).StartWith(GetStamp(lot)).DistinctUntilChanged();

    /// <summary>Lets lots begin anew that have rested long enough.</summary>
    public void ResetExpired()
    {
        foreach (var (lot, stamp) in _record.AdViews.ToArray())
            if (stamp.Count > 0 && EndOf(stamp) <= CoreHub.Time.Now)
                _record.AdViews[lot] = default;
    }

    protected override void OnStart()
    {
        CurrencyModel.Spending += _ => CountPurchase();
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => ScheduleReset());
        ScheduleReset();
    }

    protected override void OnAfterGameRestart() => ScheduleReset();   // the restart has emptied the clock

    void ScheduleReset()
    {
        var earliest = DateTime.MaxValue;
        foreach (var (_, stamp) in _record.AdViews)
            if (stamp.Count > 0 && EndOf(stamp) < earliest)
                earliest = EndOf(stamp);
        if (earliest < DateTime.MaxValue)
            _nextReset.Disposable = CoreHub.Time.Schedule(earliest, ResetExpired);
    }

    /// <summary>
    /// When a lot begins anew. That is now when its time lies ahead: the player has set his clock back, and might wait for ever.
    /// </summary>
    DateTime EndOf(PurchaseCountStamp stamp)
    {
        var now = CoreHub.Time.Now;
        return stamp.Time > now ? now : stamp.Time.AddSeconds(AdsCooldown);
    }
}
