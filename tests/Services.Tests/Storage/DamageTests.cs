using System.IO;
using Services.Storage;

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

    int ReadCoins()
    {
        var storage = new PersistentEncryptedObjectStorage(Folder);
        storage.Noticed += Notices.Add;
        var purse = new Purse();
        Play(storage.LoadAsync(purse.StorageKey, 1, purse));
        storage.Clear();
        return purse.Coins.Value;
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

        File.WriteAllText(DataFile, "no save");
        Assert.Equal(5, Start().Get<Purse>().Coins.Value);
    }

    [Fact]
    public void Without_any_copy_the_game_begins_anew_and_says_so()
    {
        PlayBefore(5);
        File.Delete(DataFile + "_former");
        File.WriteAllText(DataFile, "no save");
        Assert.Equal(100, Start().Get<Purse>().Coins.Value);
        Assert.Equal([StorageNotice.StartedAnew], Notices);
    }
}
