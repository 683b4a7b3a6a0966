namespace Services.Network;

/// <summary>What the server knows about the save that it keeps for the account.</summary>
public sealed class SaveGameMeta : NetResult
{
    public SaveGameMeta() { }

    internal SaveGameMeta(CommandSaveGameMetaGet.Response reply)
    {
        (AccountId, Version, Cooldown, Progress) = (reply.AccountId, reply.Version, reply.Cooldown, new(reply.Progress, reply.ProgressStep));
        (ForceReplace, Size, Hash, LastUpdate) = (reply.ForceReplace, reply.Size, reply.Hash, reply.LastUpdate);
    }

    public string? AccountId { get; set; }

    /// <summary>Of the game that has saved it.</summary>
    public string? Version { get; set; }

    public int Cooldown { get; set; }

    public CommandSaveGameSet.ProgressData Progress { get; set; }

    public bool ForceReplace { get; set; }

    /// <summary>Bytes.</summary>
    public long Size { get; set; }

    /// <summary>SHA-256 in small hexadecimal letters.</summary>
    public string? Hash { get; set; }

    public DateTime LastUpdate { get; set; }

    /// <summary>The save may be downloaded.</summary>
    public bool HasNoCooldown => Cooldown < 1;
}
