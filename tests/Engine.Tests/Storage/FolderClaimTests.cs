using System.IO;
using System.Threading;

namespace Engine.Tests.Storage;

public sealed class FolderClaimTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    [Fact]
    public void A_folder_belongs_to_one_run_until_that_ends()
    {
        var first = FolderClaim.Take(_folder);
        Assert.NotNull(first);
        Assert.Null(FolderClaim.Take(_folder));
        first.Dispose();
        using var next = FolderClaim.Take(_folder);
        Assert.NotNull(next);
    }

    [Fact]
    public void Runs_that_start_and_end_in_the_same_moment_never_share_a_folder()
    {
        var (running, isShared) = (0, false);
        Parallel.For(0, 4, _ =>
        {
            for (var start = 0; start < 600; start++)
            {
                using var claim = FolderClaim.Take(_folder);
                if (claim == null)
                    continue;
                isShared |= Interlocked.Increment(ref running) > 1;
                Thread.SpinWait(1000);
                Interlocked.Decrement(ref running);
            }
        });
        Assert.False(isShared);
    }

    [Fact]
    public void A_folder_in_which_nobody_gets_the_lock_belongs_to_somebody_else()
    {
        FolderClaim.Take(_folder)!.Dispose();
        using (new FileStream(Path.Combine(_folder, "lock"), FileMode.Open, FileAccess.Read, FileShare.Read))
            Assert.Null(FolderClaim.Take(_folder));
        using var claim = FolderClaim.Take(_folder);
        Assert.NotNull(claim);
    }

    /// <summary>Nobody knows whether another run holds it, and the player can do something about it.</summary>
    [Fact]
    public void A_lock_that_must_not_be_opened_is_named()
    {
        var file = Path.Combine(_folder, "lock");
        Directory.CreateDirectory(file);   // who runs the tests may open every file
        Assert.Equal(file, Assert.Throws<LockRefusedException>(() => FolderClaim.Take(_folder)).Path);
    }

    [Fact]
    public void The_second_run_calls_the_first()
    {
        using var first = FolderClaim.Take(_folder)!;
        Assert.False(FolderClaim.Call(_folder, TimeSpan.Zero, out _));
        var calls = 0;
        first.Listen(() => Interlocked.Increment(ref calls));
        Assert.True(FolderClaim.Call(_folder, TimeSpan.FromSeconds(20), out _));
        Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref calls) == 1, 20000));
    }

    [Fact]
    public void A_run_that_starts_while_the_first_is_ending_waits_for_its_folder()
    {
        var ending = FolderClaim.Take(_folder)!;
        Task.Delay(100).ContinueWith(_ => ending.Dispose());
        Assert.False(FolderClaim.Call(_folder, TimeSpan.FromSeconds(20), out var left));
        Assert.NotNull(left);
        left.Dispose();
    }

    [Fact]
    public void An_emptied_folder_still_belongs_to_its_run()
    {
        using var claim = FolderClaim.Take(_folder)!;
        Directory.CreateDirectory(Path.Combine(_folder, "data", "more"));
        File.WriteAllText(Path.Combine(_folder, "data", "save"), "old");
        claim.Empty();
        Assert.Single(Directory.GetFileSystemEntries(_folder));
        Assert.Null(FolderClaim.Take(_folder));
    }

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>The folder may hold the player's progress.</summary>
    [Fact]
    public void A_folder_that_cannot_be_written_stays_that_of_the_player()
    {
        var former = DataFolders.Player;
        foreach (var obstacle in (string[])["lock", $".probe{Environment.ProcessId}"])
            Directory.CreateDirectory(Path.Combine(_folder, obstacle));
        DataFolders.Player = _folder;
        var player = DataFolders.Player;
        DataFolders.Player = former;
        using var claim = FolderClaim.Take(player);
        Assert.Equal((_folder, true), (player, claim != null));
    }
}
