/*
 * Checks how clips move between memory, the disk cache and fresh rendering, in a temporary folder
 * for each test. The store is given a runner that does its work at once, while files are written
 * in the background, so a test calls DiskWriter.Finish before it relies on them.
 */
using System.IO;
using Engine.Synthesis;

namespace Engine.Tests;

public sealed class ClipStoreTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose()
    {
        // Pending writes must end before their folder is deleted.
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void An_effect_makes_room_for_others_and_is_read_again_when_it_is_wanted()
    {
        var library = new SoundLibrary([("instruments.txt", "tone : tone hz=440"), ("effects.txt", "low : 0 tone - .1 1\nhigh : 0 tone - .2 1")]);
        var store = new ClipStore(library, new ClipCache(library, _folder), static work => work(), mostKept: 0);
        var first = store.Find(new SoundName("low"));
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        // Even with mostKept at 0 the latest clip stays in memory; only the request for "high"
        // pushes it out.
        Assert.Same(first, store.Find(new SoundName("low")));
        store.Find(new SoundName("high"));
        var second = store.Find(new SoundName("low"));
        Assert.NotSame(first, second);
        Assert.Equal(first!.Samples, second!.Samples);
    }

    [Fact]
    public void A_sound_that_never_reached_the_disk_is_made_again()
    {
        var library = new SoundLibrary([("instruments.txt", "tone : tone hz=440"), ("effects.txt", "hum loop=1 : 0 tone - .1 1")]);
        // A new store and cache on each call, so that nothing can come from memory.
        Clip? Find() => new ClipStore(library, new ClipCache(library, _folder), static work => work()).Find(new SoundName("hum"));
        Find();
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        File.WriteAllBytes(Directory.GetFiles(_folder)[0], []);
        Assert.NotEmpty(Find()!.Samples);
    }
}
