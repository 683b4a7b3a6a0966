using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Threading;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Bson;
using Services.Storage;
using SVCore;

namespace Services.Tests.Storage;

public sealed class StorageNodeTests : SavesTest
{
    [Fact]
    public void What_a_player_has_earned_is_there_at_the_next_start()
    {
        var storage = Start();
        storage.Get<Purse>().Coins.Value = 7;
        storage.Get<Purse>().Gifts["cat"] = 2;
        storage.Get<Wardrobe>().Clothes.Add("hat");
        storage.Get<Diary>().Days["first"] = 5;
        Stop(storage);   // without a word to save

        storage = Start();
        Assert.Equal(7, storage.Get<Purse>().Coins.Value);
        Assert.Equal(2, storage.Get<Purse>().Gifts["cat"]);
        Assert.Equal(["hat"], storage.Get<Wardrobe>().Clothes);
        Assert.Equal(5, storage.Get<Diary>().Days["first"]);
        // On a slow machine the first game has written twice, and kept the former content.
        Assert.Equal(["data", "data_lock"], Directory.GetFiles(Folder).Select(Path.GetFileName).Except(["data_former"]).Order());
        Assert.Empty(Errors);
    }

    /// <summary>A slow disk may answer only then.</summary>
    [Fact]
    public void The_player_of_the_next_game_hears_nothing_about_the_saves_of_the_last_one()
    {
        var storage = Start();
        storage.Dispose();
        storage.Place.KeepUnreadable("purse", storage.Get<Purse>());
        PlayFrames(2);
        Assert.Equal([StorageNotice.RecordLost], Notices);
        Assert.DoesNotContain(Logged, static line => line.Text.StartsWith("[Storage]", StringComparison.Ordinal));
    }

    [Fact]
    public void Changes_are_taken_once_it_is_quiet_but_not_later_than_a_second_after_the_first()
    {
        var storage = Start();
        var purse = storage.Get<Purse>();
        PlayFrames(20);   // every load counts as a change
        Assert.False(purse.IsDirty);

        purse.Coins.Value++;
        PlayFrames(6);
        purse.Coins.Value++;
        PlayFrames(11);
        Assert.True(purse.IsDirty);
        PlayFrames(2);
        Assert.False(purse.IsDirty);

        var frames = 0;
        for (purse.Coins.Value++; purse.IsDirty && frames < 100; frames++)
        {
            purse.Coins.Value++;
            PlayFrames(1);
        }
        Assert.InRange(frames, 30, 40);
    }

    [Fact]
    public void A_purchase_and_its_price_are_taken_in_the_same_frame()
    {
        var storage = Start();
        PlayFrames(20);
        storage.Get<Purse>().Coins.Value -= 30;
        PlayFrames(11);
        storage.Get<Wardrobe>().Clothes.Add("coat");
        PlayFrames(1);
        Assert.True(storage.Get<Purse>().IsDirty && storage.Get<Wardrobe>().IsDirty);
        PlayFrames(1);
        Assert.False(storage.Get<Purse>().IsDirty || storage.Get<Wardrobe>().IsDirty);
    }

    [Fact]
    public void What_is_saved_together_never_lies_alone_on_the_disk()
    {
        PlayBefore(5);
        var before = File.ReadAllBytes(DataFile);
        var storage = new PersistentEncryptedObjectStorage(Folder);
        Play(storage.ReadCatalogAsync(default));
        Task<StorageSaveResult> price, purchase;
        using (storage.SaveTogether())
        {
            price = storage.SaveAsync("purse", 1, new Purse());
            storage.WriteCatalog();   // as the background writer does it now and then
            Assert.Equal(before, File.ReadAllBytes(DataFile));
            purchase = storage.SaveAsync("wardrobe", 1, new Wardrobe());
        }
        Play(Task.WhenAll(price, purchase));
        Assert.True(Play(storage.FlushAsync()));
        Assert.NotEqual(before, File.ReadAllBytes(DataFile));
        storage.Clear();
    }

    [Fact]
    public void The_background_writer_brings_changes_to_the_disk_by_itself()
    {
        PlayBefore(5);
        var storage = Start();
        var before = File.ReadAllBytes(DataFile);
        storage.Get<Purse>().Coins.Value = 6;
        Play(Wait.Until(() => !File.ReadAllBytes(DataFile).AsSpan().SequenceEqual(before)));
    }

    [Theory]
    [InlineData("minimised")]
    [InlineData("closed")]
    public void A_window_that_goes_saves_everything_at_once(string how)
    {
        var storage = Start();
        storage.Get<Purse>().Coins.Value = 8;
        if (how == "closed")
            App.Quit();
        else
        {
            App.RaisePaused(true);
            Play(storage.SaveDirty());
        }
        File.Copy(DataFile, DataFile + "_copy");
        Stop(storage);
        File.Move(DataFile + "_copy", DataFile, overwrite: true);
        Assert.Equal(8, Start().Get<Purse>().Coins.Value);
    }

    [Fact]
    public void Who_logs_out_while_the_disk_refuses_is_asked_nothing()
    {
        if (!OperatingSystem.IsLinux())
            return;   // elsewhere there is no disk that is always full
        var storage = Start();
        File.CreateSymbolicLink(DataFile + "_temp", "/dev/full");
        storage.SavesAgainBeforeEnd = static _ => throw new InvalidOperationException("Nobody is there to answer.");
        storage.Get<Purse>().Coins.Value = 6;
        App.QuitAtOnce();
        PlayFrames(2);
        Assert.True(App.IsQuitting);
        Assert.Equal(["Hostlog> [Storage] The last changes did not reach the disk"], Errors.Where(static text => text.Contains("last changes")).Distinct());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_game_whose_last_changes_the_disk_refuses_asks_before_it_ends(bool triesAgain)
    {
        if (!OperatingSystem.IsLinux())
            return;   // elsewhere there is no disk that is always full
        PlayBefore(5);
        var storage = Start();
        File.CreateSymbolicLink(DataFile + "_temp", "/dev/full");
        var questions = 0;
        storage.SavesAgainBeforeEnd = _ =>
        {
            if (triesAgain && ++questions == 2)
                File.Delete(DataFile + "_temp");   // the player has made room
            return Task.FromResult(triesAgain);
        };
        storage.Get<Purse>().Coins.Value = 6;
        Assert.False(App.Quit());
        PlayFrames(5);
        Assert.True(App.IsQuitting);
        File.Delete(DataFile + "_temp");
        File.Copy(DataFile, DataFile + "_copy");
        Stop(storage);
        File.Move(DataFile + "_copy", DataFile, overwrite: true);
        Assert.Equal(triesAgain ? 6 : 5, Start().Get<Purse>().Coins.Value);
    }

    [Fact]
    public void What_changes_while_the_storage_closes_is_saved_too()
    {
        var storage = Start();
        var purse = storage.Get<Purse>();
        purse.Coins.Value = 8;
        var closing = storage.Parent!.SetActiveAsync(false);
        purse.Coins.Value = 9;
        Play(closing);
        Assert.Equal(9, Start().Get<Purse>().Coins.Value);
    }

    [Fact]
    public void A_record_that_fails_keeps_neither_the_start_nor_the_others_waiting()
    {
        var storage = Start(typeof(Stubborn));
        storage.Get<Purse>().Coins.Value = 8;
        PlayFrames(60);
        Assert.False(storage.Get<Purse>().IsDirty);
        var refusals = storage.Get<Stubborn>().Refusals;
        PlayFrames(600);   // in which it is asked again every 5 seconds
        Assert.InRange(storage.Get<Stubborn>().Refusals - refusals, 1, 2);
    }

    [Fact]
    public void A_storage_that_was_switched_off_reads_the_file_again()
    {
        PlayBefore(5);
        var older = File.ReadAllBytes(DataFile);
        PlayBefore(6);
        var storage = Start();
        var purse = storage.Get<Purse>();
        Play(storage.SetActiveAsync(false));
        File.WriteAllBytes(DataFile, older);
        var waiting = storage.GetAsync<Purse>();
        Play(storage.SetActiveAsync(true));
        Assert.False(waiting.IsCompleted);
        Play(storage.InitializeAsync());
        Assert.Same(purse, Play(waiting));
        Assert.Equal(5, purse.Coins.Value);
    }

    [Fact]
    public void What_is_still_on_its_way_when_the_storage_closes_reaches_no_record()
    {
        PlayBefore(5);
        var storage = new PersistentEncryptedObjectStorage(Folder);
        Play(storage.ReadCatalogAsync(default));
        using var isUnpacked = new ManualResetEventSlim();
        SynchronizationContext.SetSynchronizationContext(new Doorkeeper(SynchronizationContext.Current!, isUnpacked.Set));
        Purse purse;
        Task loading;
        do
        {
            purse = new();
            loading = storage.LoadAsync("purse", 1, purse);
        }
        while (loading.IsCompleted);   // on a busy machine it may be unpacked before anybody has to wait for it
        isUnpacked.Wait();   // now it waits for the next frame
        storage.Clear();
        PlayFrames(2);
        Assert.Equal((true, 0), (loading.IsCanceled, purse.Coins.Value));
    }

    /// <summary>Tells when another thread has something for the next frame.</summary>
    sealed class Doorkeeper(SynchronizationContext mainThread, Action tell) : SynchronizationContext
    {
        public override void Post(SendOrPostCallback d, object? state)
        {
            mainThread.Post(d, state);
            tell();
        }
    }

    [Fact]
    public void A_reset_leaves_nothing_that_could_come_back()
    {
        PlayBefore(5, 6);
        var storage = Start();
        storage.RequestResetOnDeactivate();
        Stop(storage);
        Assert.Equal(100, storage.Get<Purse>().Coins.Value);
        Assert.Equal(100, Start().Get<Purse>().Coins.Value);
        Assert.Empty(Notices);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Saves_of_earlier_versions_are_read(bool isOldest)
    {
        const string firstVersion =
            "H4sIAAAAAAACAx2JyXKCQBQA/2WuUAWoIFKVgxiUYYkhYRFvI4yCsr/BCBb/nphTd1c/EasZKfy8pEhTZB4VpK+SjALSFjwCVnfk8oonavoO6EvutIO8rpAm"
            + "8ehcsn+Wdfr3RB6lhBGkIc9WrSVO9PbjpsqHeW7aM91qBWPDSStmnnyVfiurwlZBKB2Lw0PmjaNnxO1PmF5aTgJj+Aqha9hubYkOw6N8H5wA5gd82jbvsbgD"
            + "1wi21TA2G+LusxDHj0+T4eMV/OOexku9icpzlIATJr3qUCFIvGukKLfEY2Rd9IE9e6zAXPQc2O4bmqbpF3HSKo0HAQAA";
        var data = Convert.FromBase64String(firstVersion);
        File.WriteAllBytes(DataFile, isOldest ? ToBson(data) : data);
        var storage = Start();
        Assert.Equal(7, storage.Get<Purse>().Coins.Value);
        Assert.Equal(65, storage.SerializedTotalPlayTime);
        Assert.Empty(Notices);
    }

    static byte[] ToBson(byte[] data)
    {
        using var json = new StreamReader(new GZipStream(new MemoryStream(data), CompressionMode.Decompress));
        using var bson = new MemoryStream();
        using (var writer = new BsonDataWriter(bson))
            JsonSerializer.CreateDefault().Serialize(writer, JsonConvert.DeserializeObject<ObjectStorageCatalog>(json.ReadToEnd()));
        return bson.ToArray();
    }

    [Fact]
    public void Two_records_of_one_name_stop_the_start()
    {
        var fault = Assert.Throws<InvalidOperationException>(() => new StorageNode(null!, [typeof(Purse), typeof(OtherPurse)], Folder));
        Assert.Equal("[Storage] Name collision! 'purse' is used in: Purse and OtherPurse", fault.Message);
    }

    sealed class OtherPurse : StoredDataRecord<OtherPurse>
    {
        public override string StorageKey => "purse";
        protected override IObservable<System.Reactive.Unit> FieldChanges => ChangesOf();
        public override void ResetToDefaults() { }
    }
}
