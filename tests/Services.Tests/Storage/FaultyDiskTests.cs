using System.Diagnostics;
using System.IO;
using Engine;
using Services.Storage;

namespace Services.Tests.Storage;

/// <summary>
/// What is reported as saved has passed every call to the disk, and what was not is told. These tests run under faulty-disk.so, which lets single calls
/// fail; <c>.ci/run</c> builds it and starts them, and the head of faulty-disk.c says how to do so by hand.
/// </summary>
public sealed class FaultyDiskTests : SavesTest
{
    static readonly string? _rules = Environment.GetEnvironmentVariable("FAULTY_RULES");

    sealed class FaultyDiskTheoryAttribute : TheoryAttribute
    {
        public FaultyDiskTheoryAttribute() => Skip = _rules == null ? "Needs faulty-disk.so; .ci/run starts these tests with it." : null;
    }

    public static TheoryData<string, string> Faults()
    {
        var faults = new TheoryData<string, string>();
        foreach (var call in (string[])["open", "ftruncate", "write", "fsync", "rename"])
            foreach (var error in (string[])["ENOSPC", "EIO", "EROFS", "EACCES", "EDQUOT"])
                faults.Add(call, error);
        return faults;
    }

    [FaultyDiskTheory]
    [MemberData(nameof(Faults))]
    public void A_save_that_the_disk_refuses_is_not_reported_as_written(string call, string error)
    {
        Fail();
        PlayBefore(5, 6);
        var storage = Start();
        Fail($"{call} {error} {DataFile}");
        storage.Get<Purse>().Coins.Value = 7;
        var isSaved = Play(storage.SaveDirty());
        PlayFrames(3);
        Fail();
        Assert.False(isSaved);
        Assert.Equal([StorageNotice.CannotWrite], Notices);

        // The disk works again.
        Assert.True(Play(storage.SaveAll()));
        Stop(storage);
        Assert.Equal(7, Start().Get<Purse>().Coins.Value);
    }

    [FaultyDiskTheory]
    [InlineData("ENOSPC", false)]
    [InlineData("EIO", true)]
    public void A_save_gets_the_room_of_what_can_be_made_anew(string error, bool keepsSound)
    {
        Fail();
        DataFolders.Cache = Path.Combine(Folder, "cache");
        var sound = Path.Combine(Directory.CreateDirectory(Path.Combine(DataFolders.Cache, "sounds")).FullName, "bell");
        File.WriteAllText(sound, "ding");
        var storage = Start();
        Fail($"write {error} {DataFile} 0 1");
        storage.Get<Purse>().Coins.Value = 7;
        Assert.Equal(!keepsSound, Play(storage.SaveDirty()));
        Fail();
        Assert.Equal(keepsSound, File.Exists(sound));
    }

    /// <summary>The copy is worth less than the save.</summary>
    [FaultyDiskTheory]
    [InlineData("unlink")]
    [InlineData("link")]
    public void A_copy_that_cannot_be_made_does_not_hold_up_the_save(string call)
    {
        Fail();
        PlayBefore(5, 6);
        var storage = Start();
        Fail($"{call} EIO {DataFile}_former");
        storage.Get<Purse>().Coins.Value = 7;
        var isSaved = Play(storage.SaveDirty());
        Fail();
        Assert.True(isSaved);
    }

    /// <summary>Virus scanners and backups look at files that have just been written, and Windows lets nobody replace them meanwhile.</summary>
    [FaultyDiskTheory]
    [InlineData("EACCES", 5, true)]
    [InlineData("ENOSPC", 1000, false)]
    public void A_save_waits_for_a_program_that_looks_at_the_file_but_not_for_a_full_disk(string error, int refusals, bool isSaved)
    {
        Fail();
        PlayBefore(5, 6);
        var storage = Start();
        CatalogFile.PatienceToReplace = TimeSpan.FromMinutes(1);
        Fail($"rename {error} {DataFile} 0 {refusals}");
        storage.Get<Purse>().Coins.Value = 7;
        Assert.Equal(isSaved, Play(storage.SaveDirty()));
        Fail();
    }

    [FaultyDiskTheory]
    [InlineData("rename", "", 1, false)]   // the other save is out of the way already
    [InlineData("read", "_other", 0, true)]
    public void A_save_that_somebody_has_put_here_outlives_a_disk_that_fails(string call, string file, int skip, bool isSaved)
    {
        Fail();
        PlayBefore(5);
        var backup = File.ReadAllBytes(DataFile);
        PlayBefore(6, 7);
        var storage = Start();
        File.WriteAllBytes(DataFile, backup);
        Fail($"{call} EIO {DataFile}{file} {skip}");
        for (var coins = 8; coins <= 9; coins++)
        {
            storage.Get<Purse>().Coins.Value = coins;
            Assert.Equal(isSaved, Play(storage.SaveDirty()));
        }
        Fail();
        Assert.True(Play(storage.SaveAll()));
        Assert.Equal(backup, File.ReadAllBytes(DataFile + "_other"));
    }

    [FaultyDiskTheory]
    [InlineData("open")]
    [InlineData("write")]
    public void A_save_that_cannot_be_read_keeps_its_name_until_a_new_one_can_be_written(string call)
    {
        Fail();
        PlayBefore(5);
        File.WriteAllText(DataFile, "no save");
        var storage = Start();
        Fail($"{call} ENOSPC {DataFile}");
        Assert.False(Play(storage.SaveAll()));
        Fail();
        Assert.Equal("no save", File.ReadAllText(DataFile));
        Assert.True(Play(storage.SaveAll()));
        Assert.Equal("no save", File.ReadAllText(DataFile + "_damaged"));
    }

    public override void Dispose()
    {
        CatalogFile.PatienceToReplace = TimeSpan.Zero;
        base.Dispose();
    }

    /// <summary>A disk that hangs is neither full nor broken, and only does not answer.</summary>
    [FaultyDiskTheory]
    [InlineData("read", true)]    // before each write the game looks whether the file is still its own
    [InlineData("write", true)]
    [InlineData("fsync", true)]
    [InlineData("fsync", false)]   // the disk comes back before the player answers
    public void A_disk_that_hangs_is_told_and_the_game_does_not_end_without_a_question(string call, bool isAnswered)
    {
        Fail();
        PlayBefore(5);
        var storage = Start();
        PersistentEncryptedObjectStorage.LongestWrite = TimeSpan.FromMilliseconds(100);
        Time.RunLive();   // nobody who plays waits for two seconds
        var triesAgain = new TaskCompletionSource<bool>();
        storage.SavesAgainBeforeEnd = _ => triesAgain.Task;
        Fail($"{call} SLOW {DataFile}");
        storage.Get<Purse>().Coins.Value = 6;
        var isEnding = App.Quit();
        PlayFrames(1);
        Fail();
        Assert.Equal((false, true), (isEnding, IsSignShown));
        Assert.Equal([StorageNotice.CannotWrite], Notices);

        if (isAnswered)
            triesAgain.SetResult(true);
        PlayUntil(static () => App.IsQuitting);
        Stop(storage);
        Assert.Equal(6, Start().Get<Purse>().Coins.Value);
    }

    /// <summary>A disk that comes back may be slow, and refuse again.</summary>
    [FaultyDiskTheory]
    [InlineData("ENOSPC")]
    public void The_question_before_the_end_does_not_stay_in_a_hidden_window(string error)
    {
        Fail();
        var storage = Start();
        Time.RunLive();   // nobody who plays waits for two seconds
        storage.SavesAgainBeforeEnd = static _ => new TaskCompletionSource<bool>().Task;
        Fail($"write {error} {DataFile}");
        storage.Get<Purse>().Coins.Value = 6;
        Assert.False(App.Quit());

        Fail();
        Assert.True(storage.SaveDirty().Result);
        storage.Get<Purse>().Coins.Value = 7;
        Fail($"write SLOW {DataFile}\nfsync {error} {DataFile}");
        PlayFrames(1);   // in which the game tries to end
        Fail();
        Assert.Equal((false, false), (App.IsQuitting, App.IsHidden));
    }

    [FaultyDiskTheory]
    [InlineData("write", "_replaced", 0)]
    [InlineData("write", "_temp", 0)]
    [InlineData("rename", "", 2)]   // all of it is on the disk, but does not get its place
    public void A_save_from_elsewhere_that_the_disk_refuses_changes_nothing(string call, string file, int skip)
    {
        Fail();
        var (storage, other) = StartWithOther();
        Fail($"{call} ENOSPC {DataFile}{file} {skip}");
        Assert.Equal(StorageReplacement.NotWritten, Play(storage.ReplaceAsync(storage.OtherSave.Value!)));
        Fail();
        AssertBothStay(storage, other);
    }

    [FaultyDiskTheory]
    [InlineData("write", "_replaced.new")]
    [InlineData("fsync", "_temp")]
    public void A_disk_that_holds_up_a_save_from_elsewhere_keeps_the_present_one(string call, string file)
    {
        Fail();
        var (storage, other) = StartWithOther();
        PersistentEncryptedObjectStorage.LongestWrite = TimeSpan.FromMilliseconds(100);
        Fail($"{call} SLOW {DataFile}{file}");
        var waiting = Stopwatch.StartNew();
        Assert.Equal(StorageReplacement.NotWritten, Play(storage.ReplaceAsync(storage.OtherSave.Value!)));
        Assert.InRange(waiting.Elapsed.TotalSeconds, 0, 1.9);   // the disk needs two
        Fail();
        AssertBothStay(storage, other);
    }

    (StorageNode Storage, byte[] Other) StartWithOther()
    {
        PlayBefore(50);
        File.Move(DataFile, DataFile + "_other");
        PlayBefore(5, 6);
        return (Start(), File.ReadAllBytes(DataFile + "_other"));
    }

    /// <summary>The player goes on with his save, and can still choose the other one.</summary>
    void AssertBothStay(StorageNode storage, byte[] other)
    {
        for (var coins = 7; coins <= 8; coins++)
        {
            storage.Get<Purse>().Coins.Value = coins;
            Assert.True(Play(storage.SaveDirty()));
        }
        Stop(storage);
        storage = Start();
        Assert.Equal(8, storage.Get<Purse>().Coins.Value);
        Assert.Equal(other, File.ReadAllBytes(storage.OtherSave.Value!));
    }

    [FaultyDiskTheory]
    [InlineData("write")]
    public void A_slow_disk_gets_the_last_change_of_the_settings_too(string call)
    {
        Time.RunLive();
        Fail($"{call} SLOW {Folder}/preferences");
        Preferences.Set("volume", 1);
        Preferences.Save();
        Preferences.Set("volume", 2);
        App.Quit();
        Fail();
        Preferences.Reload();
        Assert.Equal(2, Preferences.GetInt("volume"));
    }

    /// <summary>An administrator has restored a backup, and the file is his.</summary>
    [FaultyDiskTheory]
    [InlineData("open")]
    [InlineData("unlink")]
    public void The_start_does_not_wait_for_a_disk_that_takes_no_pictures_and_sounds(string call)
    {
        Fail($"{call} SLOW {Folder}/cache/");
        var start = Stopwatch.GetTimestamp();
        DataFolders.Cache = Path.Combine(Folder, "cache");
        Fail();
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 1.9);   // the disk hangs for two seconds
    }

    [FaultyDiskTheory]
    [InlineData("EACCES")]
    [InlineData("EPERM")]
    public void A_lock_that_must_not_be_written_keeps_out_only_a_second_game(string error)
    {
        var path = Path.Combine(Folder, "lock");
        File.WriteAllText(path, "");
        Fail($"open {error} {path}");
        var isFirst = SafeFile.TryLock(path, out var held);
        var isSecond = SafeFile.TryLock(path, out _);
        held?.Dispose();
        Fail();
        Assert.Equal((true, false), (isFirst, isSecond));
    }

    /// <summary>From now on the disk refuses these calls, and no others.</summary>
    static void Fail(string rule = "") => File.WriteAllText(_rules!, rule);
}
