/// <summary>What code costs in memory, for tests that forbid it.</summary>
static class Allocation
{
    /// <summary>
    /// Bytes that a warm action allocates on this thread. The least of some rounds counts: when another thread
    /// causes a collection, this one is charged up to 8 KB that it never used.
    /// </summary>
    public static long By(Action action)
    {
        for (var i = 0; i < 3; i++)
            action();
        var least = long.MaxValue;
        for (var i = 0; i < 5 && least > 0; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            action();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
