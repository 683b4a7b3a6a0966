using System.IO;
using System.Text;
using Engine;
using Newtonsoft.Json.Linq;
using Services.Storage;
using SVCore;

namespace Services.Tests.Storage;

/// <summary>Whatever happens to the files, a player finds what the last good save held, or is told why not.</summary>
public sealed class DamageTests : SavesTest
{
    [Fact]
    public void A_file_cut_short_at_any_length_gives_way_to_the_copy_before_it() =>
        DamageEverywhere(step: 1, static (data, at) => data[..at]);

    [Fact]
    public void A_changed_byte_is_noticed_wherever_it_is() =>
        DamageEverywhere(step: 10, static (data, at) => [.. data[..at], (byte)(data[at] ^ 0x55), .. data[(at + 1)..]]);

    void DamageEverywhere(int step, Func<byte[], int, byte[]> damage)
    {
        PlayBefore(5, 6);
        var (present, former) = (File.ReadAllBytes(DataFile), File.ReadAllBytes(DataFile + "_former"));
        for (var at = 0; at < present.Length; at += step)
        {
            File.WriteAllBytes(DataFile, damage(present, at));
            Notices.Clear();
            var coins = ReadCoins();
            // Some bytes say nothing, such as the time in the head of the packed text.
            Assert.True(coins == 5 || coins == 6, $"{coins} coins after damage at {at} of {present.Length}");
            Assert.Equal(coins == 5 ? [StorageNotice.RestoredFormer] : [], Notices);
            File.WriteAllBytes(DataFile + "_former", former);
        }
    }

    int ReadCoins(string name = "purse", string? password = null, string? folder = null)
    {
        var storage = new PersistentEncryptedObjectStorage(folder ?? Folder);
        storage.Noticed += Notices.Add;
        var purse = new Purse();
        Play(storage.LoadAsync(name, 1, purse, password));
        PlayFrames(1);   // in which notices arrive
        storage.Clear();
        return purse.Coins.Value;
    }

    void SaveWithPassword(string password, int coins)
    {
        var storage = new PersistentEncryptedObjectStorage(Folder);
        var purse = new Purse { Coins = { Value = coins } };
        Play(storage.ReadCatalogAsync(default));
        Play(storage.SaveAsync("purse", 1, purse, password));
        Assert.True(Play(storage.FlushAsync()));
        storage.Clear();
    }

    [Fact]
    public void A_damaged_file_is_set_aside_and_never_becomes_the_copy()
    {
        PlayBefore(5, 6);
        File.WriteAllText(DataFile, "no save");
        var storage = Start();
        Assert.Equal(5, storage.Get<Purse>().Coins.Value);
        Assert.Equal([StorageNotice.RestoredFormer], Notices);
        storage.Get<Purse>().Coins.Value = 9;
        Assert.True(Play(storage.SaveDirty()));
        Stop(storage);
        Assert.Equal("no save", File.ReadAllText(DataFile + "_damaged"));

        File.WriteAllText(DataFile, "no save either");
        storage = Start();
        Assert.Equal(5, storage.Get<Purse>().Coins.Value);
        Assert.True(Play(storage.SaveAll()));
        Assert.Equal(("no save", "no save either"), (File.ReadAllText(DataFile + "_damaged"), File.ReadAllText(DataFile + "_damaged_2")));
    }

    [Fact]
    public void A_damaged_file_that_the_player_takes_away_does_not_hold_up_the_next_save()
    {
        PlayBefore(5, 6);
        File.WriteAllText(DataFile, "no save");
        var storage = Start();
        File.Delete(DataFile);
        Assert.True(Play(storage.SaveAll()));
    }

    [Fact]
    public void A_save_that_another_program_holds_for_a_moment_is_waited_for()
    {
        PlayBefore(5, 6);
        CatalogFile.Patience = TimeSpan.FromMinutes(1);
        var scanner = HoldSave();
        Task.Delay(300).ContinueWith(_ => scanner.Dispose());
        Assert.Equal(6, Start().Get<Purse>().Coins.Value);
        Assert.Empty(Notices);
    }

    [Theory]
    [InlineData(false, 6)]
    [InlineData(true, 5)]   // the copy before it
    public void A_save_that_cannot_be_read_stays_as_it_is_until_the_player_has_decided(bool doesWithout, int coins)
    {
        PlayBefore(5, 6);
        var save = File.ReadAllBytes(DataFile);
        CatalogFile.Patience = TimeSpan.FromMilliseconds(100);
        var scanner = HoldSave();
        var questions = 0;
        byte[] present = [];
        DoesWithoutUnreadable = () =>
        {
            if (++questions < 3)
                return false;
            scanner.Dispose();
            present = File.ReadAllBytes(DataFile);
            if (doesWithout)
                scanner = HoldSave();
            return doesWithout;
        };
        var storage = Start();
        scanner.Dispose();
        Assert.Equal((coins, 3), (storage.Get<Purse>().Coins.Value, questions));
        Assert.Equal(save, present);
        Assert.True(Play(storage.SaveAll()));
        PlayFrames(1);
        if (doesWithout)   // it can be read again, unless a slow machine has saved before that, and set it aside
            Assert.Equal(save, File.ReadAllBytes(storage.OtherSave.Value ?? DataFile + "_damaged"));
        else
            Assert.Null(storage.OtherSave.Value);
    }

    /// <summary>Another program lets go of the save right after the player has decided to do without it.</summary>
    [Fact]
    public void A_save_that_can_be_read_too_late_does_not_destroy_a_newer_one_that_waits()
    {
        PlayBefore(5, 6);
        File.Move(DataFile, DataFile + "_temp");
        File.Move(DataFile + "_former", DataFile);
        CatalogFile.Patience = TimeSpan.FromMilliseconds(100);
        CatalogFile.PatienceToReplace = TimeSpan.FromMinutes(1);
        var scanner = HoldSave();
        DoesWithoutUnreadable = () =>
        {
            Task.Delay(300).ContinueWith(_ => scanner.Dispose());
            return true;
        };
        Assert.Equal(6, Start().Get<Purse>().Coins.Value);
    }

    FileStream HoldSave() => new(DataFile, FileMode.Open, FileAccess.ReadWrite, FileShare.None);

    [Fact]
    public void Without_any_copy_the_game_begins_anew_and_says_so()
    {
        PlayBefore(5);
        File.Delete(DataFile + "_former");
        File.WriteAllText(DataFile, "no save");
        Assert.Equal(100, Start().Get<Purse>().Coins.Value);
        Assert.Equal([StorageNotice.StartedAnew], Notices);
    }

    [Fact]
    public void Of_two_damaged_files_neither_is_lost_however_often_the_game_saves()
    {
        PlayBefore(5, 6);
        File.WriteAllText(DataFile, "no save");
        File.WriteAllText(DataFile + "_former", "no save either");
        PlayBefore(7, 8, 9);
        Assert.Equal(StorageNotice.StartedAnew, Notices[0]);
        Assert.Equal(("no save", "no save either"), (File.ReadAllText(DataFile + "_damaged"), File.ReadAllText(DataFile + "_damaged_2")));
    }

    [Fact]
    public void A_record_that_cannot_be_read_begins_anew_and_the_old_one_is_kept()
    {
        SaveWithPassword("secret", coins: 7);
        var storage = Start();
        Assert.Equal(100, storage.Get<Purse>().Coins.Value);
        Assert.Equal([StorageNotice.RecordLost], Notices);
        Assert.True(Play(storage.SaveAll()));
        Stop(storage);
        Assert.Equal(7, ReadCoins("purse", "secret"));   // nothing has happened yet that would be worth more

        storage = Start();
        storage.Get<Purse>().Coins.Value = 99;
        Stop(storage);
        Assert.Equal(99, ReadCoins("purse"));
        Assert.Equal(7, ReadCoins("purse_unreadable", "secret"));
    }

    [Fact]
    public void A_record_in_which_nothing_stands_for_a_collection_is_read_all_the_same()
    {
        var storage = new PersistentEncryptedObjectStorage(Folder);
        Play(storage.ReadCatalogAsync(default));
        Play(storage.SaveAsync("purse", 1, new Dictionary<string, object?> { ["coins"] = 7, ["gifts"] = null }));
        Assert.True(Play(storage.FlushAsync()));
        storage.Clear();

        var purse = Start().Get<Purse>();
        purse.Gifts["cat"] = 2;
        Assert.Equal((7, true), (purse.Coins.Value, purse.IsDirty));
    }

    [Fact]
    public void A_save_of_a_newer_game_is_not_touched()
    {
        Purse.NewestVersion = 2;
        PlayBefore(5);
        Purse.NewestVersion = 1;
        var before = File.ReadAllBytes(DataFile);
        var storage = Start();
        Assert.Equal([StorageNotice.FromNewerVersion], Notices);
        Assert.True(IsSignShown);
        storage.Get<Purse>().Coins.Value = 6;
        Assert.False(Play(storage.SaveDirty()));
        Stop(storage);
        Assert.Equal(before, File.ReadAllBytes(DataFile));
    }

    [Fact]
    public void Who_does_not_want_to_wait_for_a_folder_that_does_not_answer_plays_without_it()
    {
        if (OperatingSystem.IsWindows())
            return;   // where not everybody may make links
        PlayBefore(5);
        Directory.Move(Folder, Folder + "-away");
        File.CreateSymbolicLink(Folder, Folder);   // which leads nowhere, also for those who have all rights
        DoesWithoutUnreadable = static () => true;
        Assert.Equal(100, Start().Get<Purse>().Coins.Value);   // as a new player
        File.Delete(Folder);
        Directory.Move(Folder + "-away", Folder);
        Assert.Equal(5, ReadCoinsFromCopy());
    }

    /// <summary>A network was cut off, or somebody has taken the rights to the folder away.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // everything is saved before the player answers
    public void A_game_that_cannot_look_into_its_folder_does_not_end_without_a_question(bool isAnswered)
    {
        if (OperatingSystem.IsWindows())
            return;   // where not everybody may make links
        PlayBefore(5);
        var storage = Start();
        var away = Folder + "-away";
        Directory.Move(Folder, away);
        File.CreateSymbolicLink(Folder, Folder);   // which leads nowhere, also for those who have all rights
        storage.Get<Purse>().Coins.Value = 6;
        var triesAgain = new TaskCompletionSource<bool>();
        storage.SavesAgainBeforeEnd = _ => triesAgain.Task;
        Assert.False(App.Quit());
        PlayFrames(1);
        Assert.Equal([StorageNotice.CannotWrite], Notices);

        File.Delete(Folder);
        Directory.Move(away, Folder);
        if (isAnswered)
            triesAgain.SetResult(true);
        PlayUntil(static () => App.IsQuitting);
        Assert.Equal(6, ReadCoinsFromCopy());
    }

    [Theory]
    [InlineData("full disk")]
    [InlineData("read-only folder")]
    public void What_cannot_be_written_is_told_once_and_written_later(string trouble)
    {
        if (!OperatingSystem.IsLinux())
            return;   // elsewhere there is no disk that is always full
        PlayBefore(5);
        var storage = Start();
        var arriving = DataFile + "_temp";
        if (trouble == "full disk")
            File.CreateSymbolicLink(arriving, "/dev/full");
        else
        {
            File.SetUnixFileMode(Folder, UnixFileMode.UserRead | UnixFileMode.UserExecute);
            if (Environment.UserName == "root")
                Directory.CreateDirectory(arriving);   // who may write everywhere else
        }
        storage.Get<Purse>().Coins.Value = 6;
        Assert.False(Play(storage.SaveDirty()));
        Assert.False(Play(storage.SaveAll()));
        PlayFrames(1);
        Assert.Equal([StorageNotice.CannotWrite], Notices);
        Assert.True(IsSignShown);
        Assert.Equal(5, ReadCoinsFromCopy());

        File.SetUnixFileMode(Folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        if (Directory.Exists(arriving))
            Directory.Delete(arriving);
        else
            File.Delete(arriving);
        var before = File.ReadAllBytes(DataFile);
        Play(Wait.Until(() => !File.ReadAllBytes(DataFile).AsSpan().SequenceEqual(before)));   // by itself
        Assert.Equal(6, ReadCoinsFromCopy());
        Play(Wait.Until(() => !IsSignShown));
    }

    [Fact]
    public void Only_the_first_of_two_running_games_saves()
    {
        PlayBefore(5);
        var first = Start();
        Notices.Clear();
        var second = Start();
        Assert.Equal([StorageNotice.OpenElsewhere], Notices);
        second.Get<Purse>().Coins.Value = 1;
        Assert.False(Play(second.SaveDirty()));
        first.Get<Purse>().Coins.Value = 6;
        Assert.True(Play(first.SaveDirty()));
        Stop(first);
        Assert.False(Play(second.SaveAll()));   // it would undo what the first has done
        Stop(second);
        Assert.Equal(6, ReadCoins());
    }

    [Fact]
    public void A_game_that_was_second_saves_once_the_first_has_ended_without_a_change()
    {
        PlayBefore(5);
        var first = new PersistentEncryptedObjectStorage(Folder);
        Play(first.ReadCatalogAsync(default));
        var second = Start();
        second.Get<Purse>().Coins.Value = 6;
        Assert.False(Play(second.SaveDirty()));
        first.Clear();
        Assert.True(Play(second.SaveAll()));
        Stop(second);
        Assert.Equal(6, ReadCoins());
    }

    [Fact]
    public void A_clock_that_jumps_back_makes_no_save_older()
    {
        PlayBefore(5, 6);
        File.SetLastWriteTimeUtc(DataFile, File.GetLastWriteTimeUtc(DataFile).AddDays(-1));
        PlayBefore();
        Assert.Equal(6, ReadCoins());
    }

    /// <summary>A record that began anew at another computer lies beside its new one, and harms nobody.</summary>
    [Theory]
    [InlineData("purse", StorageReplacement.Damaged)]
    [InlineData("purse_unreadable", StorageReplacement.Done)]
    public void A_save_with_an_unreadable_record_does_not_replace_a_sound_one(string unreadable, StorageReplacement result)
    {
        PlayBefore(50);
        var other = Path.Combine(Folder, "other");
        File.Move(DataFile, other);
        var packed = File.ReadAllBytes(other);
        var save = JObject.Parse(Packing.Gunzip(packed, packed.Length));
        var record = save["storages"]!["purse"]!.DeepClone();
        record["data"] = StorageCipher.Encrypt(Packing.Gzip("{ \"coins\": 5"u8), PersistentEncryptedObjectStorage.DefaultPersistentEncryptionKey, 1);
        save["storages"]![unreadable] = record;
        File.WriteAllBytes(other, Packing.Gzip(Encoding.UTF8.GetBytes(save.ToString())));
        PlayBefore(5, 6);
        var storage = Start();
        Assert.Equal(result, Play(storage.ReplaceAsync(other)));
        Stop(storage);
        Assert.Equal(result == StorageReplacement.Done ? 50 : 6, ReadCoins());
    }

    [Fact]
    public void Another_save_takes_the_place_of_this_one_only_if_it_can_be_read()
    {
        var (other, newer) = (Path.Combine(Folder, "other"), Path.Combine(Folder, "newer"));
        PlayBefore(50);
        File.Move(DataFile, other);
        Purse.NewestVersion = 2;
        PlayBefore(51);
        Purse.NewestVersion = 1;
        File.Move(DataFile, newer);
        PlayBefore(5, 6);
        var storage = Start();
        File.WriteAllText(Path.Combine(Folder, "broken"), "no save");
        Assert.Equal(StorageReplacement.Damaged, Play(storage.ReplaceAsync(Path.Combine(Folder, "broken"))));
        Assert.Equal(StorageReplacement.FromNewerVersion, Play(storage.ReplaceAsync(newer)));
        storage.Get<Purse>().Coins.Value = 7;
        Assert.True(Play(storage.SaveDirty()));
        Assert.Equal(StorageReplacement.Done, Play(storage.ReplaceAsync(other)));
        storage.Get<Purse>().Coins.Value = 8;
        Assert.False(Play(storage.SaveAll()));
        Play(storage.SetActiveAsync(false));
        Play(storage.SetActiveAsync(true));
        Play(storage.InitializeAsync());
        Assert.Equal(50, storage.Get<Purse>().Coins.Value);
        Stop(storage);
        File.Delete(DataFile);
        Assert.Equal(50, ReadCoins());
        File.Move(DataFile + "_replaced", DataFile);
        Assert.Equal(7, ReadCoins());
    }

    [Fact]
    public void A_game_that_ends_before_it_goes_on_with_another_save_misses_nothing()
    {
        var other = Path.Combine(Folder, "other");
        PlayBefore(50);
        File.Move(DataFile, other);
        var storage = Start();
        Play(storage.ReplaceAsync(other));
        storage.Get<Purse>().Coins.Value = 8;
        Assert.True(App.Quit());
        Stop(storage);
        Assert.Empty(Errors);
        Assert.Equal(50, ReadCoins());
    }

    public override void Dispose()
    {
        CatalogFile.Patience = TimeSpan.FromSeconds(3);
        CatalogFile.PatienceToReplace = TimeSpan.Zero;
        base.Dispose();
    }

    /// <summary>Reads the coins without disturbing the game that has the file open.</summary>
    int ReadCoinsFromCopy()
    {
        var copy = Directory.CreateTempSubdirectory("restaurant-test-").FullName;
        File.Copy(DataFile, Path.Combine(copy, "data"));
        var coins = ReadCoins(folder: copy);
        Directory.Delete(copy, recursive: true);
        return coins;
    }
}
