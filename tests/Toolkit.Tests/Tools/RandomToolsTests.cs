/*
 * Checks the random helpers by drawing many times and judging the set, the share or the range of
 * the results. The constructor seeds both Engine.Random and RandomTools, so draws from these two
 * repeat from run to run; only the overload that is given a System.Random seeded from a new Guid
 * varies. Draws gathers results in a HashSet, which drops repeats, so a test can ask whether each
 * possible value turned up and no other.
 */
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class RandomToolsTests
{
    public RandomToolsTests()
    {
        Engine.Random.Seed(11);
        RandomTools.Seed(11);
    }

    /// <summary>
    /// 400 draws make a missed value practically impossible for small sets: one of three equal
    /// chances stays away with a probability of (2/3)^400.
    /// </summary>
    static HashSet<T> Draws<T>(Func<T> draw, int count = 400) => [.. Enumerable.Range(0, count).Select(_ => draw())];

    [Fact]
    public void Whole_numbers_reach_both_ends_but_a_ring_stops_before_its_outer_one()
    {
        Assert.True(Draws(() => RandomTools.RandomInt(0, 2)).SetEquals([0, 1, 2]));
        Assert.True(Draws(() => RandomTools.RandomInt(0, 2, new System.Random(Guid.NewGuid().GetHashCode()))).SetEquals([0, 1, 2]));
        // The outer radius 3 is excluded and both signs occur, hence -2 to 2.
        Assert.True(Draws(() => RandomTools.RandomRing(0, 3)).SetEquals([-2, -1, 0, 1, 2]));
        Assert.True(Draws(() => RandomTools.RandomLong(-1L, 1L)).SetEquals([-1L, 0L, 1L]));
    }

    [Fact]
    public void Long_numbers_cover_ranges_wider_than_their_signed_half()
    {
        // The distance between these ends does not fit in a long: max - min wraps round to -1. The
        // next range, 12 * 10^18 wide, overflows in the same way.
        var full = Draws(() => RandomTools.RandomLong(long.MinValue, long.MaxValue));
        Assert.Contains(full, value => value < 0);
        Assert.Contains(full, value => value > 0);
        Assert.All(Draws(() => RandomTools.RandomLong(-6000000000000000000, 6000000000000000000)),
            value => Assert.InRange(value, -6000000000000000000, 6000000000000000000));
        Assert.Equal(5, RandomTools.RandomLong(5L, 5L));
    }

    [Fact]
    public void A_seed_repeats_the_shared_generator()
    {
        RandomTools.Seed(3);
        int first = RandomTools.Random.Next();
        RandomTools.Seed(3);
        Assert.Equal(first, RandomTools.Random.Next());
    }

    [Fact]
    public void Chances_come_true_in_proportion()
    {
        // 3000 hits are expected with a standard deviation of about 46, so the margin of 200 is
        // more than four deviations.
        int hits = Enumerable.Range(0, 10000).Count(_ => RandomTools.RandomChance(30f, 100f));
        Assert.InRange(hits, 2800, 3200);
        Assert.True(Draws(() => RandomTools.RandomChance(100f, 100f)).SetEquals([true]));
    }

    [Fact]
    public void Weights_steer_the_choice()
    {
        // Index 2 has 3 of 4 parts of the weight, so about 3000 of 4000 picks; index 0 weighs
        // nothing and must not be picked.
        int[] weights = [0, 1, 3];
        int[] picked = new int[3];
        for (int i = 0; i < 4000; i++)
            picked[RandomTools.RandomIndexByWeight(0, 2, index => weights[index])]++;

        Assert.Equal(0, picked[0]);
        Assert.InRange(picked[2], 2850, 3150);
        // When all weights are zero the first item is taken. An empty list gives null or -1, and a
        // range that ends before it starts, 2 to 1, gives 1.
        Assert.Equal("a", RandomTools.RandomByWeight(["a", "b"], _ => 0));
        Assert.Null(RandomTools.RandomByWeight(Array.Empty<string>(), _ => 1));
        Assert.Equal(1, RandomTools.RandomIndexByWeight(2, 1, _ => 1));
        Assert.Equal(-1, RandomTools.RandomIndex(Array.Empty<string>()));
        Assert.Null(RandomTools.RandomItem(Array.Empty<string>()));
    }

    [Fact]
    public void Cells_near_an_edge_lie_on_the_outline_and_reach_every_cell_of_it()
    {
        var cells = Draws(() => RandomTools.RandomPointNearRectEdge(new RectInt(10, 20, 5, 3), 1, 0));

        // The position is the middle of the rectangle, not its corner: width 5 around 10 covers 8
        // to 12, height 3 around 20 covers 19 to 21. Without the three inner cells 12 remain.
        var outline = from x in Enumerable.Range(8, 5)
                      from y in Enumerable.Range(19, 3)
                      where x is 8 or 12 || y is 19 or 21
                      select new Vector2Int(x, y);
        Assert.True(cells.SetEquals(outline));
    }

    [Fact]
    public void Points_near_an_edge_lie_on_the_outline()
    {
        Assert.All(Draws(() => RandomTools.RandomPointNearRectEdge(new Rect(10, 20, 4, 2), 0, 0)), point =>
        {
            // Distance from the middle (10, 20) in units of half the size, 2 and 1. It is 1 on the
            // outline, less inside and more outside; (12, 20.5) gives max(1, 0.5) = 1.
            float outside = MathF.Max(MathF.Abs(point.X - 10) / 2, MathF.Abs(point.Y - 20));
            Assert.Equal(1, outside, 0.0001);
        });
    }

    [Fact]
    public void Directions_keep_away_from_the_axes()
    {
        var directions = Draws(() => RandomTools.RandomDirection2D(30));
        // At 30 degrees from an axis the smaller component is sin 30 = 0.5; the slightly lower
        // bound leaves room for rounding.
        Assert.All(directions, d => Assert.True(MathF.Min(MathF.Abs(d.X), MathF.Abs(d.Y)) > 0.4999f));
        Assert.Equal(4, directions.Select(d => (d.X > 0, d.Y > 0)).Distinct().Count());
    }

    [Theory]
    [InlineData(3)]
    [InlineData(7)]
    public void The_endless_sequence_shows_all_items_each_round_and_none_twice_in_a_row(int count)
    {
        var sequence = RandomTools.MakeInfiniteSequenceWithNoConsecutiveDuplicates(Enumerable.Range(0, count).ToList());
        // Matches no item, so the first comparison passes. It is kept across rounds, so the last
        // item of one round may not open the next.
        int previous = -1;
        for (int round = 0; round < 100; round++)
        {
            var seen = new HashSet<int>();
            for (int i = 0; i < count; i++)
            {
                sequence.MoveNext();
                Assert.NotEqual(previous, sequence.Current);
                previous = sequence.Current;
                seen.Add(previous);
            }
            Assert.Equal(count, seen.Count);
        }
    }

    [Fact]
    public void The_endless_sequence_follows_its_list()
    {
        // The sequence reads the list anew as it goes: empty it yields null, a single item has to
        // repeat, and items added later appear within the next six steps.
        var list = new List<string>();
        var sequence = RandomTools.MakeInfiniteSequenceWithNoConsecutiveDuplicates(list);

        sequence.MoveNext();
        Assert.Null(sequence.Current);
        list.Add("a");
        sequence.MoveNext();
        sequence.MoveNext();
        Assert.Equal("a", sequence.Current);
        list.AddRange(["b", "c"]);
        Assert.True(Draws(() => sequence.MoveNext() ? sequence.Current : null, 6).SetEquals(["a", "b", "c"]));
    }
}
