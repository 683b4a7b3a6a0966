using System.IO;
using System.Linq;
using Engine;
using Services.Storage;

namespace Services.Tests.Storage;

/// <summary>While the game runs, somebody puts another save into the player's folder, or the folder goes.</summary>
public sealed class OtherSaveTests : SavesTest
{
    /// <summary>Saves of one game: with 5 coins, with 6 and with 7.</summary>
    byte[][] SaveThrice()
    {
        var saves = new byte[3][];
        var storage = Start();
        for (var i = 0; i < saves.Length; i++)
        {
            storage.Get<Purse>().Coins.Value = 5 + i;
            Assert.True(Play(storage.SaveDirty()));
            saves[i] = File.ReadAllBytes(DataFile);
        }
        Stop(storage);
        return saves;
    }

    void Save(StorageNode storage, int coins)
    {
        storage.Get<Purse>().Coins.Value = coins;
        Assert.True(Play(storage.SaveDirty()));
        PlayFrames(1);   // in which the game hears of another save
    }

    int ReadCoins(string file)
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;
        File.Copy(file, Path.Combine(folder, "data"));
        var storage = new PersistentEncryptedObjectStorage(folder);
        var purse = new Purse();
        Play(storage.LoadAsync("purse", 1, purse));
        storage.Clear();
        Directory.Delete(folder, recursive: true);
        return purse.Coins.Value;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_save_that_comes_while_the_game_runs_waits_for_the_players_decision(bool isWanted)
    {
        var backup = SaveThrice()[0];
        var storage = Start();
        for (var coins = 8; coins <= 9; coins++)   // a program that shares the folder brings it again and again
        {
            File.WriteAllBytes(DataFile, backup);
            Save(storage, coins);
        }
        Assert.Equal((5, 9), (ReadCoins(storage.OtherSave.Value!), ReadCoins(DataFile)));
        Stop(storage);

        storage = Start();   // the player has not answered
        Assert.Equal((5, 9), (ReadCoins(storage.OtherSave.Value!), storage.Get<Purse>().Coins.Value));
        if (isWanted)
            Assert.Equal(StorageReplacement.Done, Play(storage.ReplaceAsync(storage.OtherSave.Value!)));
        else
            Play(storage.GiveUpOtherSaveAsync(storage.OtherSave.Value!));
        Stop(storage);
        storage = Start();
        Assert.Equal((null, isWanted ? 5 : 9), (storage.OtherSave.Value, storage.Get<Purse>().Coins.Value));
        Assert.Equal(isWanted ? 9 : 5, ReadCoins(DataFile + "_replaced"));
        Assert.Equal(2, Directory.GetFiles(Folder, "data_*").Length - 1);   // with the former one, and without the lock
        Assert.Empty(Notices);
    }

    /// <summary>One save has come, and another one does while the player is asked about the first.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_player_gets_or_gives_up_the_save_that_he_was_asked_about(bool isWanted)
    {
        var saves = SaveThrice();
        var storage = Start();
        File.WriteAllBytes(DataFile, saves[0]);
        Save(storage, 8);
        var asked = storage.OtherSave.Value!;
        File.WriteAllBytes(DataFile, saves[1]);
        Save(storage, 9);
        if (isWanted)
            Assert.Equal(StorageReplacement.Done, Play(storage.ReplaceAsync(asked)));
        else
            Play(storage.GiveUpOtherSaveAsync(asked));
        Stop(storage);
        storage = Start();
        Assert.Equal((isWanted ? 5 : 9, 6), (storage.Get<Purse>().Coins.Value, ReadCoins(storage.OtherSave.Value!)));
        Assert.Equal(isWanted ? 9 : 5, ReadCoins(DataFile + "_replaced"));
    }

    /// <summary>The player puts a backup into the folder and closes the game at once. He has done nothing else since the last save.</summary>
    [Fact]
    public void A_save_that_comes_right_before_the_end_is_asked_about_at_the_next_start()
    {
        var backup = SaveThrice()[0];
        var storage = Start();
        Save(storage, 8);
        File.WriteAllBytes(DataFile, backup);
        storage.Dispose();
        storage = Start();
        Assert.Equal((8, 5), (storage.Get<Purse>().Coins.Value, ReadCoins(storage.OtherSave.Value!)));
    }

    [Fact]
    public void A_copy_of_the_present_save_is_no_other_one()
    {
        var storage = Start();
        Save(storage, 5);
        File.WriteAllBytes(DataFile, File.ReadAllBytes(DataFile));
        Save(storage, 6);
        Assert.Null(storage.OtherSave.Value);
    }

    /// <summary>The game was killed when the other save was out of the way, and the new one not yet in its place.</summary>
    [Fact]
    public void A_game_that_is_killed_while_it_sets_a_save_aside_loses_neither()
    {
        var saves = SaveThrice();
        File.Delete(DataFile);
        File.WriteAllBytes(DataFile + "_other", saves[0]);
        File.WriteAllBytes(DataFile + "_temp", saves[2]);
        var storage = Start();
        Assert.Equal((7, 5), (storage.Get<Purse>().Coins.Value, ReadCoins(storage.OtherSave.Value!)));
        Assert.Empty(Notices);
    }

    /// <summary>The player is told that his save is damaged, and brings a backup.</summary>
    [Fact]
    public void A_backup_that_takes_the_place_of_a_damaged_save_is_not_taken_for_that()
    {
        var backup = SaveThrice()[1];
        File.WriteAllText(DataFile, "no save");
        File.WriteAllText(DataFile + "_former", "no save either");
        var storage = Start();
        File.WriteAllBytes(DataFile, backup);
        Save(storage, 8);
        Assert.Equal(6, ReadCoins(storage.OtherSave.Value!));
    }

    /// <summary>Another program has held the save until the game was ended.</summary>
    [Theory]
    [InlineData(1, 7, null)]
    [InlineData(0, 5, 7)]   // the player has brought a backup since
    public void A_save_that_could_not_take_its_place_follows_the_one_that_it_was_made_for(int present, int coins, int? other)
    {
        var saves = SaveThrice();
        File.WriteAllBytes(DataFile, saves[present]);
        File.WriteAllBytes(DataFile + "_temp", saves[2]);
        File.SetLastWriteTimeUtc(DataFile, File.GetLastWriteTimeUtc(DataFile).AddDays(-1));
        var storage = Start();
        Assert.Equal(coins, storage.Get<Purse>().Coins.Value);
        Assert.Equal(coins, ReadCoins(DataFile));
        Save(storage, 8);
        Assert.Equal(other, storage.OtherSave.Value is { } file ? ReadCoins(file) : null);
    }

    /// <summary>Nothing has been saved since the start, because the player does nothing, or because the disk refuses.</summary>
    [Fact]
    public void A_save_that_could_not_take_its_place_outlives_one_that_comes_before_the_next_save()
    {
        var saves = SaveThrice();
        File.WriteAllBytes(DataFile, saves[0]);
        File.WriteAllBytes(DataFile + "_temp", saves[2]);
        File.WriteAllBytes(DataFile + "_other", saves[1]);
        var storage = Start();
        File.WriteAllBytes(DataFile, saves[1]);
        Play(storage.GiveUpOtherSaveAsync(storage.OtherSave.Value!));
        Assert.Contains(7, Directory.GetFiles(Folder, "data_other*").Select(ReadCoins));
    }

    [Fact]
    public void A_file_too_long_to_be_a_save_counts_as_damaged()
    {
        SaveThrice();
        using (var file = File.Create(DataFile))
            file.SetLength(3L << 30);
        var storage = Start();
        Assert.Equal(6, storage.Get<Purse>().Coins.Value);
        Assert.Equal([StorageNotice.RestoredFormer], Notices);
        Save(storage, 8);
        Assert.True(File.Exists(DataFile + "_damaged"));
    }

    /// <summary>Where a disk was mounted, there may be an empty folder, or none.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_disk_that_is_pulled_out_gets_everything_when_it_comes_back_and_its_place_nothing(bool leavesEmptyFolder)
    {
        const string otherDisk = "/dev/shm";
        if (!Directory.Exists(otherDisk))
            return;
        var disk = Directory.CreateDirectory(Path.Combine(otherDisk, Path.GetFileName(Folder))).FullName;
        Directory.Delete(Folder, recursive: true);
        Directory.CreateSymbolicLink(Folder, disk);
        var storage = Start();
        Save(storage, 5);
        Directory.Delete(Folder);
        if (leavesEmptyFolder)
            Directory.CreateDirectory(Folder);
        storage.Get<Purse>().Coins.Value = 6;
        Assert.False(Play(storage.SaveDirty()));
        Preferences.Set("volume", 1);
        Preferences.Save();
        PlayFrames(2);
        Assert.Equal([StorageNotice.FolderGone], Notices);
        Assert.Equal((true, leavesEmptyFolder), (IsSignShown, Directory.Exists(Folder)));
        Assert.False(File.Exists(DataFile));

        if (leavesEmptyFolder)
            Directory.Delete(Folder, recursive: true);
        Directory.CreateSymbolicLink(Folder, disk);
        PlayUntil(() => ReadCoins(DataFile) == 6);   // by itself
        PlayUntil(() => !IsSignShown);
        Assert.Null(storage.OtherSave.Value);

        Stop(storage);
        Directory.Delete(Folder);
        Directory.CreateDirectory(Folder);
        Directory.Delete(disk, recursive: true);
    }

    /// <summary>The player does it by accident, or a program that tidies up, or another computer that shares the folder.</summary>
    [Theory]
    [InlineData("empties")]
    [InlineData("deletes")]
    [InlineData("renames")]
    public void A_folder_that_somebody_takes_away_is_made_anew_with_everything(string what)
    {
        var storage = Start();
        Save(storage, 5);
        if (what == "renames")
            Directory.Move(Folder, Folder + "-old");
        else
            Directory.Delete(Folder, recursive: true);
        if (what == "empties")
            Directory.CreateDirectory(Folder);
        PlayUntil(() => File.Exists(DataFile));   // although the player does nothing
        Assert.Equal(5, ReadCoins(DataFile));
        Assert.True(File.Exists(DataFile + "_lock"));   // against a second game
        Assert.Empty(Notices);
    }

    /// <summary>Two computers share the folder. Here the game stands open since yesterday, and there somebody plays.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_does_nothing_leaves_the_place_to_who_plays_and_nothing_is_lost(bool isDeletedThere)
    {
        var saves = SaveThrice();
        var storage = Start();
        Save(storage, 8);
        File.WriteAllBytes(DataFile, saves[1]);
        PlayUntil(() => storage.OtherSave.Value != null);
        File.WriteAllBytes(DataFile, saves[2]);
        Assert.Equal(7, ReadCoins(storage.OtherSave.Value!));
        Assert.Equal(saves[2], File.ReadAllBytes(DataFile));
        Assert.Equal(8, ReadCoins(DataFile + "_other"));   // for the next start, should the computer be switched off now

        if (isDeletedThere)
            File.Delete(DataFile);
        Save(storage, 9);
        Assert.Equal(9, ReadCoins(DataFile));
        Assert.Equal(isDeletedThere ? [] : [7], Directory.GetFiles(Folder, "data_other*").Select(ReadCoins));
        Assert.Equal(isDeletedThere, storage.OtherSave.Value == null);
    }

    /// <summary>Another computer shares the folder, and its player does not stop.</summary>
    [Fact]
    public void Saves_that_come_again_and_again_fill_no_folder()
    {
        var storage = Start();
        Save(storage, 5);
        var own = File.ReadAllBytes(DataFile);
        for (var i = 0; i < 30; i++)
        {
            File.WriteAllBytes(DataFile, [.. own, (byte)i]);
            Save(storage, 6 + i);
        }
        Assert.InRange(Directory.GetFiles(Folder, "data_other*").Length, 2, 10);
        Assert.Equal([.. own, 29], File.ReadAllBytes(storage.OtherSave.Value!));
    }

    /// <summary>A backup has come, and after it a file that cannot be read.</summary>
    [Fact]
    public void A_save_that_the_player_was_not_asked_about_goes_on_waiting()
    {
        var saves = SaveThrice();
        var storage = Start();
        File.WriteAllBytes(DataFile, saves[0]);
        Save(storage, 8);
        File.WriteAllText(DataFile, "damaged");
        Save(storage, 9);
        Play(storage.GiveUpOtherSaveAsync(storage.OtherSave.Value!));
        PlayFrames(1);
        Assert.Equal(5, ReadCoins(storage.OtherSave.Value!));
    }
}
