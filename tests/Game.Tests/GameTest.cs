using System.IO;
using Engine;
using Services.Storage;

namespace Game.Tests;

/// <summary>A clean game for each test, in which chance repeats itself, and everything that it writes to the log.</summary>
public abstract class GameTest
{
    static readonly string _folder = MakeFolder();
    static int _tests;

    protected readonly List<string> Logged = [];
    protected readonly List<string> Errors = [];

    protected GameTest()
    {
        GameLoop.Reset();
        // A folder of its own, for the last test may still be saving.
        DataFolders.Player = Path.Combine(_folder, $"{++_tests}");
        DataFolders.Cache = Path.Combine(DataFolders.Player, "cache");
        Preferences.Reload();
        PersistentEncryptedObjectStorage.LongestWrite = TimeSpan.FromMinutes(1);   // a crowded disk is no broken one
        Engine.Random.Seed(1);
        Varnholt.Tools.RandomTools.Seed(1);
        Log.Written += line =>
        {
            Logged.Add(line.Text);
            if (line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion)
                Errors.Add(line.Text);
        };
    }

    /// <summary>Nobody's own saves; it goes when the tests are over.</summary>
    static string MakeFolder()
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException)
            {
                // The last test is still saving.
            }
        };
        return folder;
    }
}
