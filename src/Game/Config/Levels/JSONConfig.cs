using System.Runtime.Serialization;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>A record of the configuration that is kept as JSON. It is made complete before it is written and after it was read.</summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class JSONConfig
{
    [JsonProperty("_id")] protected string? _id;

    public string Id => _id ?? "";

    /// <summary>Whoever has no name gets one that nobody else has.</summary>
    public virtual void Validate()
    {
        if (string.IsNullOrEmpty(_id))
            _id = Guid.NewGuid().ToString("N");
    }

    [OnSerializing]
    void BeforeWriting(StreamingContext _) => Validate();

    [OnDeserialized]
    void AfterReading(StreamingContext _) => Validate();
}
