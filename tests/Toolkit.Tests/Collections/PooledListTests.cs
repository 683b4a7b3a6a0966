/*
 * Checks pooled lists through what a renter can observe: array length, ordinary list behaviour,
 * cleared slots, reuse after disposal, and walking while the list changes. Lists come from the
 * static `Rent`, `RentAndClone` or `ToPooledList` and go back through `Dispose`, usually by way of
 * `using`. The tests that assert which instance comes back use element types of their own (`Guid`,
 * `DateTime`, `TimeOnly`), because lists of another element type cannot turn up there. Keep those
 * types unique when adding tests, or the identity checks begin to depend on what ran before.
 */
using System.Linq;
using System.Runtime.CompilerServices;
using CsCheck;
using Varnholt.Tools.Collections;

namespace Toolkit.Tests.Collections;

public class PooledListTests
{
    [Theory]
    [InlineData(0, 32)]
    [InlineData(5, 16)]
    [InlineData(33, 64)]
    public void The_array_is_as_long_as_the_next_size_class(int asked, int length)
    {
        // Zero is not the smallest request: it gives 32 slots, while 5 gives 16. 33 just misses 32
        // and moves on to 64.
        using var list = PooledList<int>.Rent(asked);

        Assert.Empty(list);
        Assert.Equal(length, list.RAWData.Length);
    }

    [Fact]
    public void It_behaves_like_the_ordinary_list()
    {
        // The bounds are inclusive. Kinds 3 to 5, and kind 0 on an empty list, fall through to
        // adding, so lists tend to grow. Values from 0 to 9 repeat often, which makes `Remove` and
        // `IndexOf` choose the first of several equals.
        var change = Gen.Select(Gen.Int[0, 5], Gen.Int[0, 100], Gen.Int[0, 9]);

        change.Array[0, 200].Sample(changes =>
        {
            using var pooled = PooledList<int>.Rent();
            var model = new List<int>();
            foreach (var (kind, at, value) in changes)
            {
                switch (kind)
                {
                    case 0 when model.Count > 0:
                        // The pooled list changes first, so that both calls compute their index
                        // from the model's old count.
                        pooled.RemoveAt(at % model.Count);
                        model.RemoveAt(at % model.Count);
                        break;
                    case 1:
                        Assert.Equal(model.Remove(value), pooled.Remove(value));
                        break;
                    case 2:
                        // One more than the count allows inserting at the very end, and keeps the
                        // remainder defined for an empty list, where the index becomes 0.
                        pooled.Insert(at % (model.Count + 1), value);
                        model.Insert(at % (model.Count + 1), value);
                        break;
                    default:
                        pooled.Add(value);
                        model.Add(value);
                        break;
                }
                Assert.Equal(model.IndexOf(value), pooled.IndexOf(value));
            }
            Assert.Equal(model, pooled);

            pooled.Sort();
            model.Sort();
            Assert.Equal(model, pooled);
        });
    }

    [Theory]
    [InlineData(true, null)]
    [InlineData(false, "old")]
    public void Slots_that_fall_free_are_reset_when_asked_for(bool clear, string? left)
    {
        using var list = PooledList<string>.Rent(0, clear);

        list.Add("old");
        list.RemoveAt(0);
        // The count is 0 by now, so the slot lies beyond the list's end and can be read only
        // through the raw array.
        Assert.Equal(left, list.RAWData[0]);

        list.Add("old");
        list.Clear();
        Assert.Equal(left, list.RAWData[0]);
    }

    [Fact]
    public void A_larger_count_keeps_the_elements_and_makes_room()
    {
        using var list = PooledList<int>.RentAndClone([1, 2, 3]);

        // 40 elements do not fit the 32 slots, so the next size is 64. Only the first three
        // elements are compared; what the added ones hold is left open.
        list.Count = 40;

        Assert.Equal([1, 2, 3], list.Take(3));
        Assert.Equal(64, list.RAWData.Length);
        Assert.Throws<ArgumentOutOfRangeException>(() => list.Count = -1);
    }

    [Fact]
    public void The_last_list_handed_back_is_rented_first_and_no_more_than_eight_wait()
    {
        // `ToArray` makes the nine rentals happen before the first list is handed back.
        var rented = Enumerable.Range(0, 9).Select(_ => PooledList<Guid>.Rent()).ToArray();
        foreach (var list in rented)
            list.Dispose();

        var again = Enumerable.Range(0, 9).Select(_ => PooledList<Guid>.Rent()).ToArray();

        // Lists 0 to 7 wait in the pool and come out as 7 to 0; the ninth found no place, so the
        // ninth rental is a new object. Comparison is by reference, since empty lists would be
        // equal by content.
        Assert.Equal(rented.Take(8).Reverse(), again.Take(8), ReferenceEqualityComparer.Instance);
        Assert.DoesNotContain(again[8], rented, ReferenceEqualityComparer.Instance);
    }

    [Fact]
    public void A_list_handed_back_twice_is_not_given_to_two_renters()
    {
        var list = PooledList<DateTime>.Rent();
        list.Dispose();
        list.Dispose();

        Assert.Empty(list);
        Assert.Throws<IndexOutOfRangeException>(() => list[0]);
        // Had the second `Dispose` queued the list again, these two rentals would return the same
        // object.
        Assert.NotSame(PooledList<DateTime>.Rent(), PooledList<DateTime>.Rent());
    }

    [Fact]
    public void A_forgotten_list_comes_back_when_it_is_collected()
    {
        var forgotten = Forget();
        // The finalizer has to finish before the next rental, because it is what brings the list
        // back.
        GC.Collect();
        GC.WaitForPendingFinalizers();

        using var next = PooledList<TimeOnly>.Rent();

        Assert.True(forgotten.TryGetTarget(out var list));
        Assert.Same(list, next);
        Assert.Empty(next);

        // Without inlining, no local of the test can keep the list alive. Tracking resurrection
        // lets the weak reference still find the object after its finalizer ran.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference<PooledList<TimeOnly>> Forget()
        {
            var list = PooledList<TimeOnly>.Rent();
            list.Add(default);
            return new WeakReference<PooledList<TimeOnly>>(list, trackResurrection: true);
        }
    }

    [Fact]
    public void Both_walks_see_what_is_added_meanwhile()
    {
        using var list = PooledList<int>.RentAndClone([1, 2]);
        var seen = new List<int>();

        foreach (int item in list)
        {
            seen.Add(item);
            if (item == 1)
                list.Add(3);
        }
        Assert.Equal([1, 2, 3], seen);
        Assert.Throws<InvalidOperationException>(() => list.GetEnumerator().Current);

        using var walk = ((IEnumerable<int>)list).GetEnumerator();
        walk.MoveNext();
        walk.Dispose();
        // The walk stands after index 0. Removing that element turns [1, 2, 3] into [2, 3], so the
        // next step reads index 1 and yields 3, passing over 2. Once it has ended, the walk stays
        // ended even though 4 is added.
        list.RemoveAt(0);
        Assert.True(walk.MoveNext());
        Assert.Equal(3, walk.Current);
        Assert.False(walk.MoveNext());
        list.Add(4);
        Assert.False(walk.MoveNext());
        Assert.Equal(3, walk.Current);
        Assert.Throws<NotSupportedException>(walk.Reset);
    }

    [Fact]
    public void A_value_beyond_the_end_is_not_found()
    {
        using var list = PooledList<int>.Rent(0, clearArrayOnResizes: false);
        list.Add(7);
        list.Add(8);
        // Without clearing, the 8 still sits in slot 1, so a search that ran past the count would
        // find it.
        list.RemoveAt(1);

        Assert.Equal(-1, list.IndexOf(8));
        Assert.False(list.Remove(8));
    }

    [Fact]
    public void Every_source_fills_a_list()
    {
        int[] source = [3, 1, 2];

        using var fromArray = source.ToPooledList();
        using var fromList = PooledList<int>.RentAndClone(new List<int>(source));
        // `Where` hides the array, so the list is filled from a plain sequence.
        using var fromSequence = source.Where(_ => true).ToPooledList(3);
        using var fromMemory = source.AsMemory().ToPooledList();

        Assert.All([fromArray, fromList, fromSequence, fromMemory], list => Assert.Equal(source, list));
    }

    [Fact]
    public void A_warm_list_allocates_nothing()
    {
        // Created outside the measured action, so that the delegate is not counted.
        Comparison<int> descending = static (a, b) => b.CompareTo(a);
        int sum = 0;

        long allocated = ToolkitTest.AllocatedBytes(() =>
        {
            using var list = PooledList<int>.Rent();
            for (int i = 0; i < 100; i++)
                list.Add(i);
            list.Sort(descending);
            foreach (int item in list)
                sum += item;
        });

        Assert.Equal(0, allocated);
        // The numbers 0 to 99 add up to 4950; the factor says that the measurement runs the action
        // four times, warming included.
        Assert.Equal(4 * 4950, sum);
    }
}
