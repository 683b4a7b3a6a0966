using System.Runtime.Serialization;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>A record of the configuration that is stored as JSON. It is completed before it is written and after it was read.</summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class JSONConfig
{
    [JsonProperty("_id")] protected string? _id;

    public string Id => _id ?? "";

    /// <summary>Completes the record. One without an id gets an id of its own.</summary>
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
