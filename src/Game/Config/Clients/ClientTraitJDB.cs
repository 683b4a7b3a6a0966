using Newtonsoft.Json;

namespace Game.Config;

/// <summary>The kinds of guests that one restaurant has.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class ClientTraitJDB : ClientTraitJDB.IWriteAccess
{
    [JsonProperty("_db")] ClientTraitJConfig[] _db = [];

    /// <summary>Writes the kinds of guests while a configuration is converted. The game itself only reads them.</summary>
    public interface IWriteAccess
    {
        ClientTraitJConfig[] DB { get; set; }
    }

    public IReadOnlyList<ClientTraitJConfig> DB => _db;

    ClientTraitJConfig[] IWriteAccess.DB { get => _db; set => _db = value; }

    public ClientTraitJConfig? GetById(string? id) => Array.Find(_db, trait => trait.Id == id);

    public ClientTraitJConfig? GetByName(string? name) => Array.Find(_db, trait => trait.Name == name);
}
