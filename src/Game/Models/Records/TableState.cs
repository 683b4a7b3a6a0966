using Newtonsoft.Json;
using SVCore;

namespace Game.Models;

/// <summary>Whether the player has to open a table before guests can sit there.</summary>
/// <param name="NextLockTime">Until then it stays open.</param>
public readonly record struct TableState([property: JsonProperty("isLocked")] bool IsLocked, [property: JsonProperty("nLockTime")] DateTime NextLockTime)
{
    public TableState Locked() => this with { IsLocked = true };

    public static TableState UnlockedFor(double seconds) => new(false, CoreHub.Time.Now.AddSeconds(seconds));
}
