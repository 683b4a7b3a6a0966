using Newtonsoft.Json;
using SVCore;

namespace Game.Models;

/// <summary>How far an upgrade is, and when its next level arrives. Every change makes a new one.</summary>
/// <param name="SeenLevel">The last one that the player was shown; -1 for none.</param>
/// <param name="End">When it would arrive if nobody hurried it.</param>
/// <param name="Shortening">By how much it was hurried.</param>
public readonly record struct EnhancementUpgradeState(
    [property: JsonProperty("level")] int Level, [property: JsonProperty("sLevel")] int SeenLevel, [property: JsonProperty("dState")] DeliveryState DeliveryState,
    [property: JsonProperty("pTime")] DateTime Start, [property: JsonProperty("dTime")] DateTime End, [property: JsonProperty("sTime")] TimeSpan Shortening)
    : IComparable<EnhancementUpgradeState>
{
    /// <summary>Of an upgrade that the player has not touched.</summary>
    public static EnhancementUpgradeState Default => new(0, -1, DeliveryState.None, default, default, default);

    [JsonIgnore] public DateTime DeliveryEnd => End - Shortening;

    [JsonIgnore] public TimeSpan DeliveryDuration => End - Start;

    public EnhancementUpgradeState StartDelivery(double seconds)
    {
        var now = CoreHub.Time.Now;
        return this with { DeliveryState = DeliveryState.InProgress, Start = now, End = now.AddSeconds(seconds), Shortening = default };
    }

    /// <summary>What was sent from then sets out now.</summary>
    public EnhancementUpgradeState StartAgain(DateTime now) => this with { Start = now, End = now + DeliveryDuration };

    public EnhancementUpgradeState SpeedUp(TimeSpan time) => this with { Shortening = Shortening + time };

    /// <summary>It arrives now.</summary>
    public EnhancementUpgradeState Skip(DateTime now) => this with { Shortening = End - now };

    public EnhancementUpgradeState Complete() => Default with { Level = Level + 1, SeenLevel = SeenLevel };

    public EnhancementUpgradeState WithLevel(int level) => this with { Level = level, SeenLevel = level };

    public int CompareTo(EnhancementUpgradeState other) => (Level, SeenLevel, DeliveryState, Start, DeliveryEnd)
        .CompareTo((other.Level, other.SeenLevel, other.DeliveryState, other.Start, other.DeliveryEnd));
}
