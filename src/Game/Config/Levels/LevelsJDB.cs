using System.Diagnostics.CodeAnalysis;
using System.Runtime.Serialization;
using Game.Models;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>All levels in the order in which they are played, restaurant after restaurant.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class LevelsJDB : LevelsJDB.IWriteAccess
{
    readonly Dictionary<int, IndexRange> _levelIndexRangeByRestaurant = [];
    [JsonProperty("_db")] LevelJConfig[] _db = [];

    /// <summary>Writes the levels while a configuration is converted. The game itself only reads them.</summary>
    public interface IWriteAccess
    {
        /// <exception cref="ArgumentException">
        /// The levels of a restaurant do not follow each other from 1 on. The former levels stay.
        /// </exception>
        void SetLevels(LevelJConfig[] levels);

        /// <summary>Removes a level and all that follow it.</summary>
        void TrimLevels(LevelId cutoff);
    }

    /// <summary>Where the levels of one restaurant stand in the table. Both ends are included.</summary>
    public readonly record struct IndexRange(int First, int Last)
    {
        public int ConvertRelativeIndexToAbsolute(int index) => Math.Min(First + index, Last);
    }

    public IReadOnlyList<LevelJConfig> DB => _db;

    public LevelJConfig? GetByNumber(LevelId number)
    {
        if (number.Restaurant <= 0 || number.Level <= 0 || !_levelIndexRangeByRestaurant.TryGetValue(number.Restaurant, out var range))
            return null;
        // The numbers have no gaps, so a level is where its number says, or nowhere.
        var level = _db[range.ConvertRelativeIndexToAbsolute(number.Level - 1)];
        return level.Number == number ? level : null;
    }

    public bool TryGetByNumber(LevelId number, [NotNullWhen(true)] out LevelJConfig? level)
    {
        level = GetByNumber(number);
        return level != null;
    }

    public bool Contains(LevelId number) => GetByNumber(number) != null;

    /// <summary>The place of a level in the table, or that of the last one of its restaurant. -1 for a restaurant without levels.</summary>
    public int NumberToLinearIndex(LevelId number) =>
        ContainsRestaurant(number.Restaurant) ? IndexOf(number) : -1;

    /// <summary>The number of the last restaurant that has levels; -1 when there are none.</summary>
    public int GetLastRestaurant() => _db.Length > 0 ? _db[^1].Number.Restaurant : -1;

    public bool ContainsRestaurant(int restaurant) => _levelIndexRangeByRestaurant.ContainsKey(restaurant);

    public int GetLevelsInRestaurant(int restaurant) =>
        _levelIndexRangeByRestaurant.TryGetValue(restaurant, out var range) ? range.Last - range.First + 1 : 0;

    /// <summary>The level that follows. The very last one follows itself.</summary>
    public LevelId GetNextNumber(LevelId number) => ValidateLevelExistence(number.Next, LevelSearchDirection.Both);

    public LevelId GetPrevNumber(LevelId number) =>
        ValidateLevelExistence(number with { Level = number.Level - 1 }, LevelSearchDirection.Down);

    /// <summary>The level itself, or the nearest one that exists: the first one of the next restaurant, or else an earlier one.</summary>
    public LevelId ValidateLevelExistence(LevelId number, LevelSearchDirection direction)
    {
        if (Contains(number))
            return number;
        var next = new LevelId(number.Restaurant + 1, 1);
        if ((direction & LevelSearchDirection.Up) != 0 && Contains(next))
            return next;
        if ((direction & LevelSearchDirection.Down) == 0)
            return LevelId.First;
        while (number != LevelId.First && !Contains(number))
            number = StepBack(number);
        return number;
    }

    /// <summary>
    /// The level a number of places later, or earlier if the number is negative. It ends at the first and at the last level.
    /// </summary>
    public LevelId AddLevels(LevelId level, int levelsToAdd)
    {
        var index = NumberToLinearIndex(level);
        return index < 0 ? level : _db[(int)Math.Clamp((long)index + levelsToAdd, 0, _db.Length - 1)].Number;
    }

    /// <summary>The number of levels from one to another; negative when the other one comes earlier.</summary>
    /// <exception cref="KeyNotFoundException">One of the restaurants has no levels.</exception>
    public int GetLevelsDelta(LevelId from, LevelId to) => IndexOf(to) - IndexOf(from);

    void IWriteAccess.SetLevels(LevelJConfig[] levels)
    {
        var ranges = IndexRestaurants(levels);
        _db = levels;
        SetRanges(ranges);
    }

    void IWriteAccess.TrimLevels(LevelId cutoff)
    {
        if (!ContainsRestaurant(cutoff.Restaurant))
            return;
        _db = _db[..Math.Max(0, IndexOf(cutoff))];
        SetRanges(IndexRestaurants(_db));
    }

    [OnDeserialized]
    void AfterReading(StreamingContext _)
    {
        _db ??= [];
        SetRanges(IndexRestaurants(_db));
    }

    int IndexOf(LevelId number) => _levelIndexRangeByRestaurant[number.Restaurant].ConvertRelativeIndexToAbsolute(number.Level - 1);

    LevelId StepBack(LevelId number)
    {
        if (number.Level > 1)
            return number with { Level = Math.Min(number.Level - 1, Math.Max(1, GetLevelsInRestaurant(number.Restaurant))) };
        var restaurant = Math.Min(number.Restaurant - 1, GetLastRestaurant());
        while (restaurant > 1 && !ContainsRestaurant(restaurant))
            restaurant--;
        if (restaurant >= 1 && _levelIndexRangeByRestaurant.TryGetValue(restaurant, out var range))
            return _db[range.Last].Number;
        return _db.Length > 0 ? _db[0].Number : LevelId.First;
    }

    void SetRanges(Dictionary<int, IndexRange> ranges)
    {
        _levelIndexRangeByRestaurant.Clear();
        foreach (var (restaurant, range) in ranges)
            _levelIndexRangeByRestaurant[restaurant] = range;
    }

    static Dictionary<int, IndexRange> IndexRestaurants(LevelJConfig[] levels)
    {
        var ranges = new Dictionary<int, IndexRange>();
        for (var i = 0; i < levels.Length; i++)
        {
            var number = levels[i]?.Number ?? throw new ArgumentException($"Level {i + 1} of the table is missing.");
            var isFirst = i == 0 || levels[i - 1].Number.Restaurant != number.Restaurant;
            var expected = isFirst ? new LevelId(number.Restaurant, 1) : levels[i - 1].Number.Next;
            if (number != expected || number.Restaurant < 1 || (i > 0 && number < levels[i - 1].Number))
                throw new ArgumentException($"The level table has {number} as number {i + 1}; "
                    + "restaurants stand in order, and the levels of each follow each other from 1 on.");
            ranges[number.Restaurant] = new(isFirst ? i : ranges[number.Restaurant].First, i);
        }
        return ranges;
    }
}
