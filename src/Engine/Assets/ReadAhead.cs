using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Threading;

namespace Engine;

/// <summary>
/// Remembers which assets a start has needed, and reads them at the next ones while the player watches something that must not stutter:
/// a few in each frame, and parts before what is made of them.
/// </summary>
public static class ReadAhead
{
    const double Budget = 0.007;   // seconds of a frame

    static List<string>? _needed;
    static string? _occasion;   // of the list that was read

    static ReadAhead() => GameLoop.OnReset(static () => (_needed, _occasion) = (null, null));

    static string FilePath => Path.Combine(DataFolders.Cache, "start-assets");

    /// <summary>Ends when all of them are there. Only where the clocks run by themselves: elsewhere nobody sees a frame that stands still.</summary>
    public static async Task RunAsync(CancellationToken token = default)
    {
        if (!Time.IsLive)
            return;
        _needed = [];
        var list = await Task.Run(ReadList, token);
        _occasion = list.FirstOrDefault();
        var start = Stopwatch.GetTimestamp();
        foreach (var path in list.Skip(1))
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > Budget)
            {
                await Wait.NextFrame(token);
                start = Stopwatch.GetTimestamp();
            }
            if (Assets.Exists(path))
                Assets.Find<EngineObject>(path);
        }
    }

    /// <summary>The start is over.</summary>
    /// <param name="occasion">What decides on what a start needs. When it is another one than last time, the list begins anew with the next start.</param>
    /// <returns>Ends when the next start can know it.</returns>
    public static Task FinishAsync(string occasion)
    {
        if (_needed is not { } needed)
            return Task.CompletedTask;
        _needed = null;
        if (_occasion == occasion)
            return Task.CompletedTask;
        string[] lines = _occasion == null ? [occasion, .. needed] : [];
        return Task.Run(() => WriteList(lines));
    }

    /// <summary>An asset is complete, and so is everything that it is made of.</summary>
    internal static void Note(string path) => _needed?.Add(path);

    static string[] ReadList()
    {
        try
        {
            return File.Exists(FilePath) ? File.ReadAllLines(FilePath) : [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    static void WriteList(string[] lines)
    {
        try
        {
            SafeFile.Write(FilePath, string.Join('\n', lines));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The next start will not know what to read first: {error.Message}");
        }
    }
}
