using Engine;
using Newtonsoft.Json;

namespace Services.Notifications;

/// <summary>What is known about the player’s day.</summary>
public static class NotificationSlotPrefs
{
    const string NarrowingTimesPrefsKey = "notifications.slots.narrowing_times";

    readonly record struct IdTimePair([property: JsonProperty("Id")] uint Id, [property: JsonProperty("Time")] TimeSpan Time);

    /// <summary>When the player last began to play in which slot. Nothing when that cannot be read.</summary>
    public static Dictionary<uint, TimeSpan> ReadNarrowingLogInTimes()
    {
        var times = new Dictionary<uint, TimeSpan>();
        try
        {
            foreach (var (id, time) in JsonConvert.DeserializeObject<List<IdTimePair>>(Preferences.GetText(NarrowingTimesPrefsKey)) ?? [])
                times.Add(id, time);
            return times;
        }
        catch (Exception error) when (error is JsonException or ArgumentException or OverflowException)
        {
            return [];
        }
    }

    public static void WriteNarrowingLogInTimes(Dictionary<uint, TimeSpan> times)
    {
        var pairs = new List<IdTimePair>();
        foreach (var (id, time) in times)
            pairs.Add(new(id, time));
        Preferences.Set(NarrowingTimesPrefsKey, JsonConvert.SerializeObject(pairs));
    }
}
