/*
 * Checks that RoutineTools.CreateSafe keeps an exception inside the routine it wraps: the error is
 * logged, handed to the callback, and the routine ends. The tests step the wrapper by hand with
 * MoveNext.
 */
using System.Collections;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class RoutineToolsTests : ToolkitTest
{
    [Fact]
    public void A_failing_routine_is_reported_once_and_ends()
    {
        var errors = new List<Exception>();
        var routine = RoutineTools.CreateSafe(() => new Failing(), errors.Add);

        var steps = new List<object?>();
        // Failing throws again on each further step, so a wrapper that went on calling it would
        // report more than one error or not end.
        while (routine.MoveNext())
            steps.Add(routine.Current);

        Assert.Equal([1, 2], steps);
        Assert.Single(errors);
        Assert.Contains("InvalidOperationException: broken", Texts);
    }

    [Fact]
    public void Without_steps_a_routine_ends_at_once()
    {
        Assert.False(RoutineTools.CreateSafe(null).MoveNext());
        Assert.False(RoutineTools.CreateSafe(() => null).MoveNext());
    }

    /// <summary>Fails in its third step and in every one after it.</summary>
    sealed class Failing : IEnumerator
    {
        int _step;

        public object Current => _step;

        public bool MoveNext() => ++_step < 3 ? true : throw new InvalidOperationException("broken");

        public void Reset() => throw new NotSupportedException();
    }
}
