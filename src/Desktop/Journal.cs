using System.IO;
using System.Runtime.InteropServices;
using System.Threading;
using Engine;

namespace Desktop;

/// <summary>
/// Writes the log to the console and to a file in the player's folder, where the log of the last run is kept too. A crash of the program
/// gets a report of its own beside it. Another thread writes, because the game must not wait for a disk or a terminal that hangs.
/// </summary>
sealed class Journal : IDisposable
{
    /// <summary>How long the last lines may take when the program ends.</summary>
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(3);

    readonly Lock _lock = new();
    Task _writing = Task.CompletedTask;
    StreamWriter? _file;

    public Journal()
    {
        Log.Sink = Write;
        // Tasks that nobody waits for can fail too.
        TaskScheduler.UnobservedTaskException += (_, e) => Log.Exception(e.Exception.InnerException ?? e.Exception);
        AppDomain.CurrentDomain.UnhandledException += (_, e) =>
        {
            Report(e.ExceptionObject);
            _writing.Wait(_patience);
        };
    }

    /// <summary>Begins the file, as soon as the player's folder is known.</summary>
    public void Open()
    {
        try
        {
            var path = Path.Combine(DataFolders.Player, "log.txt");
            if (File.Exists(path))
                File.Move(path, Path.Combine(DataFolders.Player, "log.previous.txt"), overwrite: true);
            _file = new(path) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"There will be no log file: {e.Message}");
        }
    }

    /// <summary>The number of errors that were logged so far.</summary>
    public int Errors { get; private set; }

    void Write(LogLine line)
    {
        var isError = line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion;
        var text = line.Kind == LogKind.Message ? line.Text : $"{line.Kind}: {line.Text}";
        var time = Calendar.DeviceNow;
        lock (_lock)
        {
            if (isError)
                Errors++;
            _writing = _writing.ContinueWith(_ => WriteNow(), TaskScheduler.Default);
        }

        void WriteNow()
        {
            Say(line.Place == "" ? text : $"{text}\n   {line.Place}", isError);
            Keep($"{time:HH:mm:ss.fff} {text}");
            if (line.Stack != "")
                Keep(line.Stack.TrimEnd());
        }
    }

    /// <summary>
    /// Writes to the console, which may be closed, or a file on a full disk. That is never a reason to end the game: nobody looks there.
    /// </summary>
    static void Say(string text, bool isError)
    {
        try
        {
            (isError ? Console.Error : Console.Out).WriteLine(text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ObjectDisposedException)
        {
            // The file in the player's folder has the line too.
        }
    }

    void Keep(string text)
    {
        try
        {
            _file?.WriteLine(text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _file = null;   // the disk is full, which must not end the game
        }
    }

    /// <summary>Writes a report of a crash into the player's folder.</summary>
    /// <returns>The path of the report; empty when it cannot be written.</returns>
    public static string Report(object crash)
    {
        var text = $"""
            Restaurant {App.Version}, {Calendar.DeviceNow:yyyy-MM-dd HH:mm:ss}
            {RuntimeInformation.OSDescription}, {RuntimeInformation.FrameworkDescription}
            Scene "{Scenes.ActiveName}", frame {Time.FrameCount}

            {crash}

            """;
        try
        {
            var path = Path.Combine(DataFolders.Player, $"crash {Calendar.DeviceNow:yyyy-MM-dd HH-mm-ss}.txt");
            File.WriteAllText(path, text);
            Say($"The game has crashed. What happened is written in {path}", isError: true);
            return path;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Say($"The game has crashed:\n{text}", isError: true);
            return "";
        }
    }

    public void Dispose()
    {
        Log.Sink = null;
        if (_writing.Wait(_patience))
            _file?.Dispose();
    }
}
