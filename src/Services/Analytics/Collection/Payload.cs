using Newtonsoft.Json;

namespace Services.Analytics;

/// <summary>Something that happened in the game, in the form in which it is stored and sent.</summary>
/// <param name="Uid">Tells the server which events it has already, when its answer was lost and they come again.</param>
/// <param name="Parameters">JSON in a text.</param>
public sealed record Event([property: JsonProperty("uid")] string Uid, [property: JsonProperty("name")] string Name,
    [property: JsonProperty("time")] DateTime Time, [property: JsonProperty("parameters")] string? Parameters);

sealed record DeviceInfo(
    [property: JsonProperty("trkVersion")] string TrkVersion,
    [property: JsonProperty("appVersion")] string AppVersion,
    [property: JsonProperty("deviceId")] string DeviceId,
    [property: JsonProperty("deviceModel")] string DeviceModel,
    [property: JsonProperty("platform")] string Platform);

/// <summary>The content of one post to the server.</summary>
/// <param name="UserProperties">JSON in a text.</param>
sealed record Payload(
    [property: JsonProperty("apiKey")] string ApiKey,
    [property: JsonProperty("trkId")] string TrkId,
    [property: JsonProperty("device")] DeviceInfo Device,
    [property: JsonProperty("userId")] string? UserId,
    [property: JsonProperty("events")] IReadOnlyList<Event> Events,
    [property: JsonProperty("userProperties")] string UserProperties);
