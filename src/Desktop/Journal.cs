using System.IO;
using Engine;

namespace Desktop;

/// <summary>
/// Writes the log to the console and to a file in the player's folder, where the log of the run before is kept too.
/// What ends the program unexpectedly becomes a report beside it.
/// </summary>
sealed class Journal : IDisposable
{
    StreamWriter? _file;

    public Journal()
    {
        Log.Sink = Write;
        // Work that nobody waits for and nobody watches can fail too.
        TaskScheduler.UnobservedTaskException += (_, e) => Log.Exception(e.Exception.InnerException ?? e.Exception);
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Report(e.ExceptionObject);
    }

    /// <summary>Begins the file. Before, it is not known whose folder that is.</summary>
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

    /// <summary>Errors so far.</summary>
    public int Errors { get; private set; }

    void Write(LogLine line)
    {
        var isError = line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion;
        lock (this)
        {
            if (isError)
                Errors++;
            var text = line.Kind == LogKind.Message ? line.Text : $"{line.Kind}: {line.Text}";
            (isError ? Console.Error : Console.Out).WriteLine(text);
            Keep($"{Calendar.DeviceNow:HH:mm:ss.fff} {text}");
            if (line.Stack != "")
                Keep(line.Stack.TrimEnd());
        }
    }

    void Keep(string text)
    {
        try
        {
            _file?.WriteLine(text);
        }
        catch (IOException)
        {
            _file = null;   // the disk is full, and what cannot be told must not end the game
        }
    }

    /// <summary>Keeps what is known about a crash, and says where.</summary>
    /// <returns>The file, or nothing where none can be written.</returns>
    public static string Report(object crash)
    {
        var text = $"""
            Restaurant {App.Version}, {Calendar.DeviceNow:yyyy-MM-dd HH:mm:ss}
            {System.Runtime.InteropServices.RuntimeInformation.OSDescription}, {System.Runtime.InteropServices.RuntimeInformation.FrameworkDescription}
            Scene "{Scenes.ActiveName}", frame {Time.FrameCount}

            {crash}

            """;
        try
        {
            var path = Path.Combine(DataFolders.Player, $"crash {Calendar.DeviceNow:yyyy-MM-dd HH-mm-ss}.txt");
            File.WriteAllText(path, text);
            Console.Error.WriteLine($"The game has crashed. What happened is written in {path}");
            return path;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"The game has crashed:\n{text}");
            return "";
        }
    }

    public void Dispose()
    {
        Log.Sink = null;
        _file?.Dispose();
    }
}
