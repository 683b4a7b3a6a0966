using Engine;
using Game.Config;
using Game.Shop;
using SVCore;

namespace Game.Events;

/// <summary>
/// How many lots the player has taken from a treasure in its present season. The lot of that number can be had next, and after the last
/// lot the treasure begins anew.
/// </summary>
public abstract class TreasureModel : SeasonModel<TreasureModel>
{
    [InjectMark] protected readonly EndlessTreasureProgressData Record = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;

    const int LastTier = 999_999;   // nobody comes so far

    public IReadOnlyReactiveValue<int> CurrentTier => Tier;

    public IReadOnlyReactiveValue<int> SavedSeasonNumber => SeasonNumber;

    /// <summary>True when the player has seen the treasure since the season or the game began.</summary>
    public bool IsPresented { get; set; }

    /// <summary>The lots of the present configuration.</summary>
    public abstract IReadOnlyList<TreasureLot> Lots { get; }

    protected abstract string CalendarName { get; }

    /// <summary>How many lots the player has taken.</summary>
    protected abstract ReactiveValue<int> Tier { get; }

    /// <summary>The season that this belongs to.</summary>
    protected abstract ReactiveValue<int> SeasonNumber { get; }

    /// <summary>How many lots the player had taken when other seasons ended for him, by their numbers.</summary>
    protected abstract ReactiveDictionary<int, int> Left { get; }

    protected TradesDB Trades => _databases.TradesDB;

    CalendarEventsConfig Calendar => _databases.CalendarEventsConfig;

    /// <param name="tier">Counted from 0, without an end.</param>
    public TreasureLot GetLot(int tier) => Lots[tier % Lots.Count];

    public void MarkPresented() => IsPresented = true;

    /// <summary>Goes on to the next lot: the player has got what this one holds.</summary>
    public void Collect() => SetCurrentTier(Tier.Value + 1);

    public void SetCurrentTier(int tier) => Tier.Value = tier;

    public override EventSeason<TreasureModel> ComputeSeason() =>
        Calendar.TryGetEvent(CalendarName, out var entry) && Progress.HasReached(entry.UnlockedAt) && Lots.Count > 0
            ? EventSeason.FromCalendar(this, Now, Calendar.InitialSeasonsDate, entry)
            : EventSeason.Empty(this, Now, Calendar.InitialSeasonsDate);

    /// <summary>Lets each season go on where the player has left it, so that no clock brings him the same lot twice.</summary>
    protected override void BelongTo(in EventSeason<TreasureModel> season)
    {
        var former = SeasonNumber.Value;
        var number = season.SeasonNumber;
        var isAnother = former >= 0 && former != number;
        if (isAnother && Tier.Value > 0)
            Left[former] = Tier.Value;
        if (isAnother || !season.IsActive)
        {
            Tier.Value = 0;
            IsPresented = false;
        }
        if (season.IsActive && Left.TryGetValue(number, out var tier))
        {
            Left.Remove(number);
            Tier.Value = tier;
        }
        if (Tier.Value is < 0 or > LastTier)
            Tier.Value = 0;   // a damaged record
        SeasonNumber.Value = number;
    }

    protected override void OnStart()
    {
        Record.Changes.ThrottleToFrameEnd().Subscribe(_ => OnChanged());
        base.OnStart();
    }
}

/// <summary>The treasure that lies in a line.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class EndlessTreasureModel : TreasureModel
{
    public override IReadOnlyList<TreasureLot> Lots => Trades.EndlessTreasure.Items;

    protected override string CalendarName => CalendarFeatureNames.EndlessTreasure;

    protected override ReactiveValue<int> Tier => Record.Tier;

    protected override ReactiveValue<int> SeasonNumber => Record.Season;

    protected override ReactiveDictionary<int, int> Left => Record.Left;
}

/// <summary>The treasure that winds like a snake.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class EndlessTreasure_SnakeModel : TreasureModel
{
    public override IReadOnlyList<TreasureLot> Lots => Trades.EndlessTreasure_Snake.Items;

    protected override string CalendarName => CalendarFeatureNames.EndlessTreasureSnake;

    protected override ReactiveValue<int> Tier => Record.SnakeTier;

    protected override ReactiveValue<int> SeasonNumber => Record.SnakeSeason;

    protected override ReactiveDictionary<int, int> Left => Record.SnakeLeft;
}
