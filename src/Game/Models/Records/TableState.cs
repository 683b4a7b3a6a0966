using Newtonsoft.Json;
using SVCore;

namespace Game.Models;

/// <summary>Whether the player has to open a table before guests can sit there.</summary>
/// <param name="NextLockTime">When an open table is locked again.</param>
public readonly record struct TableState(
    [property: JsonProperty("isLocked")] bool IsLocked, [property: JsonProperty("nLockTime")] DateTime NextLockTime)
{
    public TableState Locked() => this with { IsLocked = true };

    public static TableState UnlockedFor(double seconds) => new(false, CoreHub.Time.Now.AddSeconds(seconds));
}
