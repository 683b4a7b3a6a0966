using Engine;
using Game.Config;
using Game.Models;
using Game.Shop;
using SVCore;

namespace Game.Events;

/// <summary>
/// How many lots the player has taken from a treasure in its present season. The next one to be had is the lot of that number, and
/// after the last one the treasure begins anew.
/// </summary>
public abstract class TreasureModel : SeasonModel<TreasureModel>
{
    const int LastTier = 999_999;   // nobody comes so far

    CalendarEventsConfig _calendar = null!;
    ProgressModel _progress = null!;
    ReactiveValue<int> _tier = null!, _seasonNumber = null!;
    ReactiveDictionary<int, int> _left = null!;

    public IReadOnlyReactiveValue<int> CurrentTier => _tier;

    public IReadOnlyReactiveValue<int> SavedSeasonNumber => _seasonNumber;

    /// <summary>The player has seen the treasure since the season or the game began.</summary>
    public bool IsPresented { get; set; }

    /// <summary>As the present configuration has them.</summary>
    public abstract IReadOnlyList<TreasureLot> Lots { get; }

    protected abstract string CalendarName { get; }

    protected static TradesDB Trades => CoreHub.ContextManager.Get<DatabasesContext>().TradesDB;

    /// <param name="tier">Counted from 0, without an end.</param>
    public TreasureLot GetLot(int tier) => Lots[tier % Lots.Count];

    public void MarkPresented() => IsPresented = true;

    /// <summary>The player has got what the present lot holds.</summary>
    public void Collect() => SetCurrentTier(_tier.Value + 1);

    public void SetCurrentTier(int tier) => _tier.Value = tier;

    public override EventSeason<TreasureModel> ComputeSeason() =>
        _calendar.TryGetEvent(CalendarName, out var entry) && _progress.HasReached(entry.UnlockedAt) && Lots.Count > 0
            ? EventSeason.FromCalendar(this, Now, _calendar.InitialSeasonsDate, entry)
            : EventSeason.Empty(this, Now, _calendar.InitialSeasonsDate);

    /// <summary>Each season goes on where the player has left it, so that no clock brings him the same lot twice.</summary>
    protected override void BelongTo(in EventSeason<TreasureModel> season)
    {
        var (former, number) = (_seasonNumber.Value, season.SeasonNumber);
        if (former >= 0 && former != number)
        {
            if (_tier.Value > 0)
                _left[former] = _tier.Value;
            (_tier.Value, IsPresented) = (0, false);
        }
        if (!season.IsActive)
            (_tier.Value, IsPresented) = (0, false);
        else if (_left.TryGetValue(number, out var tier) && _left.Remove(number))
            _tier.Value = tier;
        if (_tier.Value is < 0 or > LastTier)
            _tier.Value = 0;   // a damaged record
        _seasonNumber.Value = number;
    }

    protected override void OnStart()
    {
        var contexts = CoreHub.ContextManager;
        var record = contexts.Get<StorageContext>().Get<EndlessTreasureProgressData>();
        (_tier, _seasonNumber, _left) = FieldsOf(record);
        (_calendar, _progress) = (contexts.Get<DatabasesContext>().CalendarEventsConfig, CoreHub.Models.Get<ProgressModel>());
        record.Changes.ThrottleToFrameEnd().Subscribe(_ => OnChanged());
        Begin(_progress);
    }

    protected abstract (ReactiveValue<int> Tier, ReactiveValue<int> SeasonNumber, ReactiveDictionary<int, int> Left) FieldsOf(EndlessTreasureProgressData record);
}

/// <summary>The treasure that lies in a line.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class EndlessTreasureModel : TreasureModel
{
    public override IReadOnlyList<TreasureLot> Lots => Trades.EndlessTreasure.Items;

    protected override string CalendarName => CalendarFeatureNames.EndlessTreasure;

    protected override (ReactiveValue<int>, ReactiveValue<int>, ReactiveDictionary<int, int>) FieldsOf(EndlessTreasureProgressData record) => (record.Tier, record.Season, record.Left);
}

/// <summary>The treasure that winds like a snake.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class EndlessTreasure_SnakeModel : TreasureModel
{
    public override IReadOnlyList<TreasureLot> Lots => Trades.EndlessTreasure_Snake.Items;

    protected override string CalendarName => CalendarFeatureNames.EndlessTreasureSnake;

    protected override (ReactiveValue<int>, ReactiveValue<int>, ReactiveDictionary<int, int>) FieldsOf(EndlessTreasureProgressData record) =>
        (record.SnakeTier, record.SnakeSeason, record.SnakeLeft);
}
