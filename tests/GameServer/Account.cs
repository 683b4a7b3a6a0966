namespace GameServer;

public sealed class Account
{
    public required string Id { get; init; }

    public required string AccessToken { get; init; }

    public List<Identity> Identities { get; init; } = [];

    public SaveMeta? Save { get; set; }
}
