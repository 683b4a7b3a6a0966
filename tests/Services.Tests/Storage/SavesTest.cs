using System.IO;
using Services.Storage;
using SVCore;

namespace Services.Tests.Storage;

/// <summary>Starts small games that keep their records in the test's folder.</summary>
public abstract class SavesTest : ServicesTest
{
    protected readonly List<StorageNotice> Notices = [];
    readonly List<StorageNode> _started = [];

    /// <summary>True while the player sees the sign that nothing is saved.</summary>
    protected bool IsSignShown { get; private set; }

    /// <summary>What the player answers when his save cannot be read: true to go on without it.</summary>
    protected Func<bool> DoesWithoutUnreadable { get; set; } = static () => throw new InvalidOperationException("The save can be read.");

    protected string DataFile => Path.Combine(Folder, "data");

    protected StorageNode Start(params Type[] moreRecords)
    {
        var root = new SavesRoot(Folder, [typeof(Purse), typeof(Wardrobe), typeof(Diary), .. moreRecords]);
        Play(NodeLifecycle.RunAsync(root));
        _started.Add(root.Storage);
        root.Storage.Place.Noticed += Notices.Add;
        root.Storage.Place.FailingChanged += isFailing => IsSignShown = isFailing;
        root.Storage.Place.DoesWithoutUnreadable = () => Task.FromResult(DoesWithoutUnreadable());
        Play(root.Storage.InitializeAsync());
        PlayFrames(2);
        return root.Storage;
    }

    protected static void Stop(StorageNode storage) => Play(storage.Parent!.SetActiveAsync(false));

    /// <summary>A game that was played, saved twice and ended.</summary>
    protected void PlayBefore(params int[] coins)
    {
        var storage = Start();
        foreach (var count in coins)
        {
            storage.Get<Purse>().Coins.Value = count;
            Assert.True(Play(storage.SaveDirty()));
        }
        Stop(storage);
    }

    public override void Dispose()
    {
        foreach (var storage in _started)
            storage.Dispose();   // lets go of its files, which Windows does not delete before
        // A slow disk may still be writing, and the folder cannot be deleted before.
        var saveLock = new SaveLock(DataFile + "_lock");
        Assert.True(saveLock.Take(TimeSpan.FromMinutes(1)));
        saveLock.Release();
        base.Dispose();
    }
}
