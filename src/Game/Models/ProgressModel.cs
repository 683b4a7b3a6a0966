using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Config;
using SVCore;

namespace Game.Models;

/// <summary>
/// Which level the player plays next, and which restaurants are open. <see cref="Current"/> and <see cref="LastCompleted"/>
/// always name levels that exist, whatever the configuration of the day holds.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class ProgressModel : BaseModel
{
    readonly ReactiveValue<LevelId> _current = new(LevelId.First), _lastCompleted = new(LevelId.First);
    readonly Dictionary<int, ReactiveValue<RestaurantProgress>> _observed = [];
    readonly SerialDisposable _changes = new();
    ProgressSaveData _record = null!;
    LevelsJDB _levels = null!;

    /// <summary>The next level to play.</summary>
    public IReadOnlyReactiveValue<LevelId> Current => _current;

    public IReadOnlyReactiveValue<LevelId> LastCompleted => _lastCompleted;

    /// <summary>How often the present level was begun.</summary>
    public int LevelAttempts => _record.Retries.Value;

    /// <summary>The first restaurants that are open without a gap; the very first one always is.</summary>
    public int OpenRestaurantCount => CountOpen(_record);

    ReactiveList<RestaurantProgress> Restaurants => _record.Restaurants;

    /// <summary>The next level of a player who has that record.</summary>
    public static LevelId FindNextLevel(ProgressSaveData record, LevelsJDB levels) =>
        record.Restaurants.Count == 0 ? LevelId.First : levels.GetNextNumber(FindLastWon(record));

    public bool HasReached(LevelId level) => _current.Value >= level;

    public bool IsRestaurantAhead(int restaurant) => _current.Value.Restaurant < restaurant;

    public bool IsRestaurantPassed(int restaurant) => restaurant < _current.Value.Restaurant;

    public IReadOnlyReactiveValue<RestaurantProgress> ObserveRestaurantProgress(int restaurant)
    {
        if (!_observed.TryGetValue(restaurant, out var progress))
        {
            progress = new(ProgressOf(restaurant));
            _observed.Add(restaurant, progress);
        }
        return progress;
    }

    public void SetLevelAttempts(int attempts) => _record.Retries.Value = attempts;

    /// <summary>Records that the level was won, or takes that back together with everything behind it.</summary>
    public void SetLevelCompleted(LevelId level, bool completed)
    {
        Record(level, completed);
        Refresh();
        OnChanged();
    }

    public void SetRestaurantUnlocked(int restaurant, bool unlocked)
    {
        Extend(restaurant, RestaurantProgress.Locked);
        if (Restaurants[restaurant - 1].IsValid != unlocked)
            Restaurants[restaurant - 1] = unlocked ? RestaurantProgress.Opened : RestaurantProgress.Locked;
    }

    /// <summary>Looks up the next level and the last one that was won.</summary>
    public void Refresh()
    {
        var isNew = Restaurants.Count == 0;
        _lastCompleted.Value = isNew ? LevelId.First : _levels.ValidateLevelExistence(FindLastWon(_record), LevelSearchDirection.Down);
        _current.Value = FindNextLevel(_record, _levels);
        foreach (var (restaurant, progress) in _observed)
            progress.Value = ProgressOf(restaurant);
    }

    protected override void Initialize()
    {
        _record = CoreHub.ContextManager.Get<StorageContext>().Get<ProgressSaveData>();
        var databases = CoreHub.ContextManager.Get<JSONDatabasesContext>();
        databases.ObserveChanges(notifyCurrent: true).Subscribe(context => _levels = context.LevelsJDB);
        var otherLevels = databases.ObserveChanges(notifyCurrent: false).Select(static _ => Unit.Default);
        _changes.Disposable = _record.Changes.Merge(otherLevels).Subscribe(_ => Refresh());
        Refresh();
    }

    protected override void OnReset() => _record.ResetToDefaults();

    /// <summary>The level that was won last in the last restaurant that is open. Only other versions of the game may have it.</summary>
    static LevelId FindLastWon(ProgressSaveData record)
    {
        var restaurant = CountOpen(record);
        return new(restaurant, record.Restaurants[restaurant - 1].Level);
    }

    static int CountOpen(ProgressSaveData record)
    {
        for (var i = 1; i < record.Restaurants.Count; i++)
            if (!record.Restaurants[i].IsValid)
                return i;
        return record.Restaurants.Count;
    }

    void Record(LevelId level, bool completed)
    {
        var (restaurant, number) = level;
        Extend(restaurant, RestaurantProgress.Opened);
        if (!completed)
            for (var i = restaurant; i < Restaurants.Count; i++)
                Restaurants[i] = RestaurantProgress.Locked;
        if (completed != Restaurants[restaurant - 1].Level < number)
            return;
        Restaurants[restaurant - 1] = completed ? number : number - 1;
        if (!_levels.Contains(level.Next) && _levels.Contains(new(restaurant + 1, 1)))
            SetRestaurantUnlocked(restaurant + 1, completed);
    }

    void Extend(int count, RestaurantProgress progress)
    {
        while (Restaurants.Count < count)
            Restaurants.Add(progress);
    }

    RestaurantProgress ProgressOf(int restaurant) =>
        restaurant >= 1 && restaurant <= Restaurants.Count ? Restaurants[restaurant - 1] : RestaurantProgress.Locked;
}
