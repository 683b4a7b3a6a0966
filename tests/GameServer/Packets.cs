namespace GameServer;

// What goes over the line, as the server sees it. It shares no code with the game, so that a mistake in one of them shows.

public sealed record Identity(int Network, string UserId, string? UserName, string? Token);

public sealed record CreateAccountRequest(string DeviceId, string Platform, Identity? Social);

public sealed record AuthRequest(string AccountId, string AccessToken, string Platform);

public sealed record RefreshRequest(string Token);

public sealed record LinkRequest(Identity Social);

public sealed record UnlinkRequest(int Network);

public sealed record SaveMeta(string AccountId, string? Version, int Cooldown, long Progress, long ProgressStep, bool ForceReplace,
    long Size, string Hash, DateTime LastUpdate);

public sealed record Refusal(int Code, string Message);
