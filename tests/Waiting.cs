using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Threading;
using Engine;

/// <summary>For tests of what other threads, the disk or a server have a part in.</summary>
static class Waiting
{
    /// <summary>A crowded machine may need far more than the minute for so many looks. What has begun there gets its time, too.</summary>
    const int FewestLooks = 5000;

    static readonly TimeSpan _patience = TimeSpan.FromMinutes(1);

    /// <summary>
    /// Plays until the condition holds. The others get real time for it, however busy the machine is, so frames alone never end the wait.
    /// </summary>
    /// <param name="seconds">How long the game plays between two looks.</param>
    public static void PlayUntil(Func<bool> isSo, double seconds = 1 / 60.0, [CallerArgumentExpression(nameof(isSo))] string what = "")
    {
        var waited = Stopwatch.StartNew();
        for (var looks = 0; !isSo(); looks++)
        {
            Assert.True(waited.Elapsed < _patience || looks < FewestLooks, $"It did not happen within a minute: {what}");
            GameLoop.Play(seconds);
            Thread.Sleep(1);
        }
    }
}
