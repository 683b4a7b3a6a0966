namespace Game.Clients;

/// <summary>What a level has counted so far. Every change makes a new one. Only wishes for services of the player count.</summary>
/// <param name="Likes">Likes that have landed at their counter.</param>
/// <param name="Smiles">Smiles that have landed at their counter.</param>
/// <param name="MissedWishes">Wishes for which guests have waited in vain.</param>
/// <param name="ServedClients">Guests who have finished their visit.</param>
/// <param name="BoundWishes">Wishes that a station has taken on.</param>
/// <param name="IsClean">No flies have appeared.</param>
/// <param name="NoDrop">Nothing was thrown away.</param>
public readonly record struct LevelStatsSnapshot(int Likes, int Smiles, int ServedWishes, int MissedWishes, int ServedClients,
    int BoundWishes, int SpawnedClients, int CleanedTables, bool IsClean, bool NoDrop)
{
    public static readonly LevelStatsSnapshot Initial = new() { IsClean = true, NoDrop = true };

    public LevelStatsSnapshot WithLike() => this with { Likes = Likes + 1 };

    public LevelStatsSnapshot WithSmile() => this with { Smiles = Smiles + 1 };

    public LevelStatsSnapshot WithServedWish() => this with { ServedWishes = ServedWishes + 1 };

    public LevelStatsSnapshot WithMissedWish() => WithMissedWishes(MissedWishes + 1);

    public LevelStatsSnapshot WithMissedWishes(int count) => this with { MissedWishes = count };

    public LevelStatsSnapshot WithServedClient() => this with { ServedClients = ServedClients + 1 };

    public LevelStatsSnapshot WithBoundWish() => this with { BoundWishes = BoundWishes + 1 };

    public LevelStatsSnapshot WithSpawnedClient() => this with { SpawnedClients = SpawnedClients + 1 };

    public LevelStatsSnapshot WithCleanedTable() => this with { CleanedTables = CleanedTables + 1 };

    public LevelStatsSnapshot WithClean(bool isClean) => this with { IsClean = isClean };

    public LevelStatsSnapshot WithNoDrop(bool noDrop) => this with { NoDrop = noDrop };
}
