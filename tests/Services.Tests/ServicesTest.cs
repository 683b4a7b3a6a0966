using System.IO;
using System.Linq;
using Engine;
using Services.Storage;

namespace Services.Tests;

/// <summary>An empty game with a folder of its own for each test, and everything that it writes to the log.</summary>
public abstract class ServicesTest : IDisposable
{
    protected readonly List<LogLine> Logged = [];
    protected readonly string Folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    protected ServicesTest()
    {
        GameLoop.Reset();
        DataFolders.Player = Folder;
        PersistentEncryptedObjectStorage.LongestWrite = TimeSpan.FromMinutes(1);   // a crowded disk is no broken one
        Log.Written += Logged.Add;
    }

    protected IEnumerable<string> Errors =>
        Logged.Where(l => l.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion).Select(l => l.Text);

    /// <summary>Runs frames of a sixtieth of a second.</summary>
    protected static void PlayFrames(int frames)
    {
        for (var i = 0; i < frames; i++)
            GameLoop.Tick(1 / 60.0);
    }

    /// <summary>Plays until the task has ended.</summary>
    protected static T Play<T>(Task<T> task)
    {
        Play((Task)task);
        return task.GetAwaiter().GetResult();
    }

    /// <inheritdoc cref="Play{T}"/>
    protected static void Play(Task task)
    {
        PlayUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    public virtual void Dispose()
    {
        GameLoop.Reset();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
