using System.IO;
using System.Linq;

namespace Engine;

/// <summary>
/// Remembers which assets a start has needed, and reads them at the next ones before the first frame, while the window opens: parts
/// before what is made of them.
/// </summary>
public static class ReadAhead
{
    static List<string>? _needed;
    static string? _occasion;   // of the list that was read

    static ReadAhead() => GameLoop.OnReset(static () => (_needed, _occasion) = (null, null));

    static string FilePath => Path.Combine(DataFolders.Cache, "start-assets");

    /// <summary>Reads what former starts have needed. Call it before anything else asks for an asset.</summary>
    /// <returns>False when the game has never been started.</returns>
    public static bool Run()
    {
        _needed = [];
        var list = ReadList();
        _occasion = list.FirstOrDefault();
        foreach (var path in list.Skip(1))
            if (Assets.Exists(path))
                Assets.Find<EngineObject>(path);
        return _occasion != null;
    }

    /// <summary>Remembers what the start has needed, now that it is over.</summary>
    /// <param name="occasion">
    /// What decides on what a start needs. When it is another one than last time, the list begins anew with the next start.
    /// </param>
    /// <returns>Ends when the next start can know it.</returns>
    public static Task FinishAsync(string occasion)
    {
        if (_needed is not { } needed)
            return Task.CompletedTask;
        _needed = null;
        if (_occasion == occasion)
            return Task.CompletedTask;
        string[] lines = _occasion == null ? [occasion, .. needed] : [];
        return DiskWriter.Write(FilePath, string.Join('\n', lines));
    }

    /// <summary>Notes that an asset is complete, and so is everything that it is made of.</summary>
    internal static void Note(string path) => _needed?.Add(path);

    static string[] ReadList()
    {
        try
        {
            return SafeFile.ReadText(FilePath)?.Split('\n') ?? [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}
