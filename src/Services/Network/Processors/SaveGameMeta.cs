namespace Services.Network;

/// <summary>What the server knows about the save that it keeps for the account.</summary>
public sealed class SaveGameMeta : NetResult
{
    public SaveGameMeta() { }

    internal SaveGameMeta(CommandSaveGameMetaGet.Response reply)
    {
        AccountId = reply.AccountId;
        Version = reply.Version;
        Cooldown = reply.Cooldown;
        Progress = new(reply.Progress, reply.ProgressStep);
        ForceReplace = reply.ForceReplace;
        Size = reply.Size;
        Hash = reply.Hash;
        LastUpdate = reply.LastUpdate;
    }

    public string? AccountId { get; set; }

    /// <summary>The version of the game that has written the save.</summary>
    public string? Version { get; set; }

    public int Cooldown { get; set; }

    public CommandSaveGameSet.ProgressData Progress { get; set; }

    public bool ForceReplace { get; set; }

    /// <summary>The size of the save in bytes.</summary>
    public long Size { get; set; }

    /// <summary>SHA-256 of the save, in small hexadecimal letters.</summary>
    public string? Hash { get; set; }

    public DateTime LastUpdate { get; set; }

    /// <summary>True while the save may be downloaded.</summary>
    public bool HasNoCooldown => Cooldown < 1;
}
