using System.IO;
using Engine;

namespace Game.Tests;

/// <summary>A clean game for each test, and everything that it writes to the log.</summary>
public abstract class GameTest
{
    static readonly string _playerFolder = MakePlayerFolder();

    protected readonly List<string> Logged = [];
    protected readonly List<string> Errors = [];

    protected GameTest()
    {
        GameLoop.Reset();
        Directory.Delete(_playerFolder, recursive: true);
        DataFolders.Player = _playerFolder;
        Preferences.Reload();
        Log.Written += line =>
        {
            Logged.Add(line.Text);
            if (line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion)
                Errors.Add(line.Text);
        };
    }

    /// <summary>Nobody's own saves; it goes when the tests are over.</summary>
    static string MakePlayerFolder()
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, recursive: true);
        return folder;
    }
}
