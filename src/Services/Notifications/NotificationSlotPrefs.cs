using Engine;
using Newtonsoft.Json;

namespace Services.Notifications;

/// <summary>Remembers at which time of the day the player likes to play.</summary>
public static class NotificationSlotPrefs
{
    const string NarrowingTimesPrefsKey = "notifications.slots.narrowing_times";

    readonly record struct IdTimePair([property: JsonProperty("Id")] uint Id, [property: JsonProperty("Time")] TimeSpan Time);

    /// <summary>The times at which the player last began to play, by the slots of the day. Empty when they cannot be read.</summary>
    public static Dictionary<uint, TimeSpan> ReadNarrowingLogInTimes()
    {
        var times = new Dictionary<uint, TimeSpan>();
        try
        {
            var pairs = JsonConvert.DeserializeObject<List<IdTimePair>>(Preferences.GetText(NarrowingTimesPrefsKey)) ?? [];
            foreach (var (id, time) in pairs)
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
