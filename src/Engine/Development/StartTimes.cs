using System.Diagnostics;
using System.Linq;

namespace Engine;

/// <summary>How long after the program began each stage of its start was reached, told in one line of the log.</summary>
public static class StartTimes
{
    static readonly List<(string Stage, long Time)> _reached = [];

    public static void Note(string stage)
    {
        lock (_reached)
            _reached.Add((stage, Stopwatch.GetTimestamp()));
    }

    /// <summary>Writes the stages into the log. A restart of the game tells its own stages only.</summary>
    public static void Tell()
    {
        using var process = Process.GetCurrentProcess();
        var (passed, now) = ((Calendar.DeviceNow - process.StartTime).TotalSeconds, Stopwatch.GetTimestamp());
        lock (_reached)
        {
            Log.Message("Start: " + string.Join(", ", _reached.Select(Describe)));
            _reached.Clear();
        }

        string Describe((string Stage, long Time) stage)
        {
            var seconds = passed - Stopwatch.GetElapsedTime(stage.Time, now).TotalSeconds;
            return FormattableString.Invariant($"{stage.Stage} {seconds:0.00} s");
        }
    }
}
