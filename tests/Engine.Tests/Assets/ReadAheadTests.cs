/*
 * Plays several starts of the game in a row and counts how often a small asset is loaded before
 * anyone asks for it. Start does one round: reset, read ahead, perhaps ask for the bell, then
 * finish with the name of the place, which the next round builds on through the cache folder.
 */
using System.IO;

namespace Engine.Tests;

public sealed class ReadAheadBell : Asset
{
    /// <summary>
    /// Static, because the count has to outlive the assets; Start sets it to 0 each round.
    /// </summary>
    public static int Rung;

    protected internal override void OnLoad() => Rung++;
}

/// <summary>What a start has needed is there early at the next one.</summary>
public sealed class ReadAheadTests : EngineTest
{
    readonly (string Content, string Cache) _former = (DataFolders.Content, DataFolders.Cache);
    readonly string _folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    public ReadAheadTests()
    {
        (DataFolders.Content, DataFolders.Cache) = (_folder, Path.Combine(_folder, "cache"));
        File.WriteAllText(Path.Combine(_folder, "bell.xml"), "<ReadAheadBell/>");
    }

    public override void Dispose()
    {
        base.Dispose();
        (DataFolders.Content, DataFolders.Cache) = _former;
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void A_start_reads_first_what_the_last_one_has_needed_until_the_player_is_somewhere_else()
    {
        Assert.Equal(0, Start("café", needsBell: true));
        Assert.Equal(1, Start("café", needsBell: false));
        // The reading ahead still follows the café, since the place is given only at the end.
        Assert.Equal(1, Start("harbour", needsBell: false));   // the game learns it only now
        Assert.Equal(0, Start("harbour", needsBell: false));
        Assert.Equal(0, Start("harbour", needsBell: false));
        Assert.Empty(Errors);
    }

    /// <returns>How many bells were there before anybody asked.</returns>
    static int Start(string place, bool needsBell)
    {
        GameLoop.Reset();
        ReadAheadBell.Rung = 0;
        ReadAhead.Run();
        // Taken before the bell is asked for, or that load would count as well.
        var early = ReadAheadBell.Rung;
        if (needsBell)
            Assets.Load<ReadAheadBell>("bell");
        ReadAhead.FinishAsync(place).Wait();
        return early;
    }
}
