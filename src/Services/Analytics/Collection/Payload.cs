using Newtonsoft.Json;

namespace Services.Analytics;

/// <summary>Something that happened in the game, as it waits and goes over the line.</summary>
/// <param name="Uid">By which the server knows what it has already, when its answer was lost and the same comes again.</param>
/// <param name="Parameters">JSON in a text.</param>
public sealed record Event([property: JsonProperty("uid")] string Uid, [property: JsonProperty("name")] string Name,
    [property: JsonProperty("time")] DateTime Time, [property: JsonProperty("parameters")] string? Parameters);

sealed record DeviceInfo([property: JsonProperty("trkVersion")] string TrkVersion, [property: JsonProperty("appVersion")] string AppVersion,
    [property: JsonProperty("deviceId")] string DeviceId, [property: JsonProperty("deviceModel")] string DeviceModel, [property: JsonProperty("platform")] string Platform);

/// <summary>What one post says.</summary>
/// <param name="UserProperties">JSON in a text.</param>
sealed record Payload([property: JsonProperty("apiKey")] string ApiKey, [property: JsonProperty("trkId")] string TrkId, [property: JsonProperty("device")] DeviceInfo Device,
    [property: JsonProperty("userId")] string? UserId, [property: JsonProperty("events")] IReadOnlyList<Event> Events, [property: JsonProperty("userProperties")] string UserProperties);
