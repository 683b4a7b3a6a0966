using Newtonsoft.Json;

namespace Services.Content;

/// <summary>A part of the game's content that can come after the game, such as a restaurant.</summary>
/// <param name="Size">Bytes of the packed file.</param>
/// <param name="Hash">SHA-256 of the packed file, in small letters.</param>
/// <param name="Keys">The addresses of everything in the pack.</param>
public sealed record ContentPack([property: JsonProperty("name")] string Name, [property: JsonProperty("size")] long Size,
    [property: JsonProperty("hash")] string Hash, [property: JsonProperty("keys")] IReadOnlyList<string> Keys);
