using System.IO;
using System.Linq;
using System.Threading;

namespace Engine.Tests.Storage;

public sealed class DiskWriterTests : EngineTest
{
    static readonly TimeSpan _long = TimeSpan.FromSeconds(30);

    readonly List<string> _done = [];   // changes in the order in which the disk has had them
    readonly ManualResetEventSlim _disk = new();   // not set while the disk hangs

    public override void Dispose()
    {
        _disk.Set();
        DiskWriter.Finish(_long);
        base.Dispose();
    }

    [Fact]
    public void A_later_change_takes_the_place_of_one_that_still_waits()
    {
        var first = Hang("save.txt", "first");
        var second = Change("save.txt", "second");
        var third = Change("save.txt", "third");
        Assert.Empty(_done);
        _disk.Set();
        Assert.Equal([true, true, true], Task.WhenAll(first, second, third).Result);
        Assert.Equal(["first", "third"], _done);
    }

    [Fact]
    public void No_file_waits_for_others_that_hang()
    {
        for (var i = 0; i < 10; i++)
            Hang($"{i}.txt", $"{i}");
        Assert.True(Change("healthy.txt", "healthy").Wait(_long));
        Assert.Equal(["healthy"], _done);
        Assert.False(DiskWriter.Finish(TimeSpan.Zero));
        _disk.Set();
        Assert.True(DiskWriter.Finish(_long));
        Assert.Equal(11, _done.Count);
    }

    [Fact]
    public void A_disk_that_refuses_a_file_is_told_once_until_it_takes_it_again()
    {
        foreach (var isRefused in (bool[])[true, true, false, true])
            Assert.Equal(!isRefused, DiskWriter.Change("full.txt", () => Refuse(isRefused)).Result);
        GameLoop.Tick(0);   // other threads' lines reach the log with the next frame
        Assert.Equal(2, Logged.Count(static line => line.Kind == LogKind.Warning));

        static void Refuse(bool isRefused)
        {
            if (isRefused)
                throw new IOException("The disk is full");
        }
    }

    Task<bool> Change(string path, string change) => DiskWriter.Change(path, () => Note(change));

    Task<bool> Hang(string path, string change)
    {
        using var begun = new ManualResetEventSlim();
        var changing = DiskWriter.Change(path, () =>
        {
            begun.Set();
            _disk.Wait();
            Note(change);
        });
        begun.Wait(_long);
        return changing;
    }

    void Note(string change)
    {
        lock (_done)
            _done.Add(change);
    }
}
