using System.Collections.Concurrent;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;
using System.Threading;
using Engine;

namespace Desktop;

/// <summary>
/// Writes the log to the console and to a file in the player's folder, where the log of the last run is kept too. A crash of the program
/// gets a report of its own beside it. The game waits neither for a disk nor for a terminal that hangs.
/// </summary>
sealed class Journal : IDisposable
{
    /// <summary>How long the last lines may take when the program ends.</summary>
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(1);

    readonly ConcurrentQueue<(string Text, bool IsError)> _saying = [];   // lines that the console has not had yet
    readonly ConcurrentQueue<string> _keeping = [];                       // lines that the file has not had yet
    string? _file;
    bool _isBegun;   // the file is this run's own
    int _errors;

    public Journal()
    {
        Log.Sink = Write;
        // Tasks that nobody waits for can fail too.
        TaskScheduler.UnobservedTaskException += (_, e) => Log.Exception(e.Exception.InnerException ?? e.Exception);
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Report(e.ExceptionObject);
    }

    /// <summary>The number of errors that were logged so far.</summary>
    public int Errors => _errors;

    /// <summary>Begins the file, as soon as the player's folder is known.</summary>
    public void Open()
    {
        _file = Path.Combine(DataFolders.Player, "log.txt");
        DiskWriter.Change(_file, Keep);
    }

    void Write(LogLine line)
    {
        var isError = line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion;
        var text = line.Kind == LogKind.Message ? line.Text : $"{line.Kind}: {line.Text}";
        if (isError)
            Interlocked.Increment(ref _errors);
        Say(line.Place == "" ? text : $"{text}\n   {line.Place}", isError);
        _keeping.Enqueue($"{Calendar.DeviceNow:HH:mm:ss.fff} {text}");
        if (line.Stack != "")
            _keeping.Enqueue(line.Stack.TrimEnd());
        if (_file != null)
            DiskWriter.Change(_file, Keep);
    }

    void Say(string text, bool isError)
    {
        _saying.Enqueue((text, isError));
        DiskWriter.Change("console", SayAll);
    }

    /// <summary>
    /// Writes to the console, which may be closed, or a file on a full disk. That is never a reason to end the game: nobody looks there.
    /// </summary>
    void SayAll()
    {
        while (_saying.TryDequeue(out var line))
        {
            try
            {
                (line.IsError ? Console.Error : Console.Out).WriteLine(line.Text);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or ObjectDisposedException)
            {
                // The file in the player's folder has the line too.
            }
        }
    }

    /// <summary>Brings all waiting lines into the file. Those that a full disk refuses are lost.</summary>
    void Keep()
    {
        if (!_isBegun && File.Exists(_file))
            SafeFile.Replace(Path.Combine(DataFolders.Player, "log.previous.txt"), _file);
        _isBegun = true;
        var text = new StringBuilder();
        while (_keeping.TryDequeue(out var line))
            text.AppendLine(line);
        File.AppendAllText(_file!, text.ToString());
    }

    /// <summary>Writes a report of a crash into the player's folder, and gives the last lines some time.</summary>
    /// <returns>The path of the report; empty when it cannot be written.</returns>
    public string Report(object crash)
    {
        var text = $"""
            Restaurant {App.Version}, {Calendar.DeviceNow:yyyy-MM-dd HH:mm:ss}
            {RuntimeInformation.OSDescription}, {RuntimeInformation.FrameworkDescription}
            Scene "{Scenes.ActiveName}", frame {Time.FrameCount}

            {crash}

            """;
        var path = Path.Combine(DataFolders.Player, $"crash {Calendar.DeviceNow:yyyy-MM-dd HH-mm-ss}.txt");
        var writing = DiskWriter.Write(path, text);
        var isWritten = writing.Wait(_patience) && writing.Result;
        Say(isWritten ? $"The game has crashed. What happened is written in {path}" : $"The game has crashed:\n{text}", isError: true);
        DiskWriter.Finish(_patience);
        return isWritten ? path : "";
    }

    public void Dispose()
    {
        Log.Sink = null;
        DiskWriter.Finish(_patience);
    }
}
