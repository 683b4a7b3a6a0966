/*
 * Covers small helpers for calling delegates without letting exceptions escape, filling arrays,
 * guarding arguments against null and tying a disposable to a group.
 */
using System.Reactive.Disposables;
using Varnholt.Tools.ActionExtensions;
using Varnholt.Tools.ArrayExtensions;
using Varnholt.Tools.ExceptionExtensions;
using Varnholt.Tools.Rx;

namespace Toolkit.Tests.Tools;

public class HelpersTests : ToolkitTest
{
    [Fact]
    public void A_failing_listener_is_logged_once_and_does_not_stop_the_caller()
    {
        Action<int, string> chain = (_, _) => throw new InvalidOperationException("first");
        // A multicast delegate stops at the first exception, so this listener never runs and just
        // "first" is logged. The null delegate called below adds no entry.
        chain += (_, _) => throw new InvalidOperationException("second");

        chain.TryCatchCall(1, "a");
        ((Action?)null).TryCatchCall();

        Assert.Equal(["InvalidOperationException: first"], Texts);
    }

    [Fact]
    public void A_constructed_array_holds_an_object_of_its_own_in_each_slot()
    {
        var lists = Arrays.Construct<List<int>>(3);

        // Counting by reference gives 3 only if no two slots share a list.
        Assert.Equal(3, new HashSet<object>(lists, ReferenceEqualityComparer.Instance).Count);
        Assert.Empty(Arrays.Construct<List<int>>(0));
    }

    [Fact]
    public void Only_what_is_missing_fails_the_guard()
    {
        // Zero is a real value: the guard must reject null and not the default of a value type.
        0.ThrowIfNullArgument("count");

        Assert.Equal("text", Assert.Throws<ArgumentNullException>(() => ((string?)null).ThrowIfNullArgument("text")).ParamName);
        Assert.Equal("size", Assert.Throws<ArgumentNullException>(() => ((int?)null).ThrowIfNullArgument("size")).ParamName);
    }

    [Fact]
    public void A_registered_disposable_ends_with_its_group()
    {
        var group = new CompositeDisposable();
        var subscription = new BooleanDisposable();

        // AddTo hands back the same object, so it can close a chain of calls.
        Assert.Same(subscription, subscription.AddTo(group));
        group.Dispose();

        Assert.True(subscription.IsDisposed);
    }
}
