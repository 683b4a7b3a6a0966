using System.IO;
using Services.Storage;
using SVCore;

namespace Services.Tests.Storage;

/// <summary>Starts small games that keep their records in the test's folder.</summary>
public abstract class SavesTest : ServicesTest
{
    protected readonly List<StorageNotice> Notices = [];

    protected string DataFile => Path.Combine(Folder, "data");

    protected StorageNode Start(params Type[] moreRecords)
    {
        var root = new SavesRoot(Folder, [typeof(Purse), typeof(Wardrobe), typeof(Diary), .. moreRecords]);
        Play(NodeLifecycle.RunAsync(root));
        root.Storage.Noticed += Notices.Add;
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
}
