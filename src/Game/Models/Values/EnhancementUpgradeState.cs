using Newtonsoft.Json;
using SVCore;

namespace Game.Models;

/// <summary>How far an upgrade is, and when its next level is delivered.</summary>
/// <param name="SeenLevel">The last level that the player was shown; -1 for none.</param>
/// <param name="Start">When the delivery was ordered.</param>
/// <param name="End">When the delivery would arrive if nobody hurried it.</param>
/// <param name="Shortening">By how much the delivery was hurried.</param>
public readonly record struct EnhancementUpgradeState(
    [property: JsonProperty("level")] int Level,
    [property: JsonProperty("sLevel")] int SeenLevel,
    [property: JsonProperty("dState")] DeliveryState DeliveryState,
    [property: JsonProperty("pTime")] DateTime Start,
    [property: JsonProperty("dTime")] DateTime End,
    [property: JsonProperty("sTime")] TimeSpan Shortening)
    : IComparable<EnhancementUpgradeState>
{
    /// <summary>The state of an upgrade that the player has not touched.</summary>
    public static EnhancementUpgradeState Default => new(0, -1, DeliveryState.None, default, default, default);

    [JsonIgnore] public DateTime DeliveryEnd => End - Shortening;

    [JsonIgnore] public TimeSpan DeliveryDuration => End - Start;

    public EnhancementUpgradeState StartDelivery(double seconds)
    {
        var now = CoreHub.Time.Now;
        return this with { DeliveryState = DeliveryState.InProgress, Start = now, End = now.AddSeconds(seconds), Shortening = default };
    }

    /// <summary>Begins the delivery anew, as if it had been ordered now.</summary>
    public EnhancementUpgradeState StartAgain(DateTime now) => this with { Start = now, End = now + DeliveryDuration };

    public EnhancementUpgradeState SpeedUp(TimeSpan time) => this with { Shortening = Shortening + time };

    /// <summary>Lets the delivery arrive now.</summary>
    public EnhancementUpgradeState Skip(DateTime now) => this with { Shortening = End - now };

    public EnhancementUpgradeState Complete() => Default with { Level = Level + 1, SeenLevel = SeenLevel };

    public EnhancementUpgradeState WithLevel(int level) => this with { Level = level, SeenLevel = level };

    public int CompareTo(EnhancementUpgradeState other) => (Level, SeenLevel, DeliveryState, Start, DeliveryEnd)
        .CompareTo((other.Level, other.SeenLevel, other.DeliveryState, other.Start, other.DeliveryEnd));
}
