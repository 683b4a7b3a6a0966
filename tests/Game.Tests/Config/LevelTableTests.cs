using System.Linq;
using Game.Config;
using Game.Models;

namespace Game.Tests.Config;

public sealed class LevelTableTests : GameTest
{
    /// <summary>Ten levels in the first restaurant and five in the second.</summary>
    readonly LevelsJDB _levels = Table([.. Enumerable.Range(1, 10).Select(n => new LevelId(1, n)), .. Enumerable.Range(1, 5).Select(n => new LevelId(2, n))]);

    static LevelsJDB Table(LevelId[] numbers)
    {
        var table = new LevelsJDB();
        ((LevelsJDB.IWriteAccess)table).SetLevels(Array.ConvertAll(numbers, number =>
        {
            var level = new LevelJConfig();
            ((LevelJConfig.IWriteAccess)level).Number = number;
            return level;
        }));
        return table;
    }

    [Theory]
    [InlineData("1-10", "2-1", "1-9")]
    [InlineData("2-1", "2-2", "1-10")]
    [InlineData("2-5", "2-5", "2-4")]    // after the last one comes itself
    [InlineData("1-1", "1-2", "1-1")]
    [InlineData("9-9", "2-5", "2-5")]
    public void Levels_follow_each_other_from_restaurant_to_restaurant(string from, string next, string previous)
    {
        Assert.Equal(next, _levels.GetNextNumber(LevelId.Parse(from)).ToString());
        Assert.Equal(previous, _levels.GetPrevNumber(LevelId.Parse(from)).ToString());
    }

    [Theory]
    [InlineData("1-9", "2-2", 3)]
    [InlineData("2-2", "1-9", -3)]
    [InlineData("1-1", "2-5", 14)]
    public void Levels_are_counted_across_restaurants(string from, string to, int delta)
    {
        Assert.Equal(delta, _levels.GetLevelsDelta(LevelId.Parse(from), LevelId.Parse(to)));
        Assert.Equal(to, _levels.AddLevels(LevelId.Parse(from), delta).ToString());
    }

    [Fact]
    public void What_does_not_exist_is_not_found()
    {
        foreach (var number in (string[])["1-11", "3-1", "0-5"])
            Assert.Null(_levels.GetByNumber(LevelId.Parse(number)));
        Assert.Equal(9, _levels.NumberToLinearIndex(new(1, 11)));
        Assert.Equal(-1, _levels.NumberToLinearIndex(new(3, 1)));
        Assert.Equal("2-5", _levels.AddLevels(new(1, 9), 100).ToString());
        Assert.Equal("1-1", _levels.AddLevels(new(1, 1), -5).ToString());
    }

    [Fact]
    public void A_table_ends_where_it_is_cut()
    {
        ((LevelsJDB.IWriteAccess)_levels).TrimLevels(new(7, 1));
        Assert.Equal(15, _levels.DB.Count);
        ((LevelsJDB.IWriteAccess)_levels).TrimLevels(new(2, 1));
        Assert.Equal((10, 1, false), (_levels.DB.Count, _levels.GetLastRestaurant(), _levels.ContainsRestaurant(2)));
    }

    [Theory]
    [InlineData("1-1 1-3")]
    [InlineData("1-2")]
    [InlineData("0-0")]
    [InlineData("2-1 1-1")]
    [InlineData("1-1 2-1 1-2")]
    public void Levels_with_gaps_or_out_of_order_are_refused(string numbers) =>
        Assert.Throws<ArgumentException>(() => Table(Array.ConvertAll(numbers.Split(' '), LevelId.Parse)));
}
