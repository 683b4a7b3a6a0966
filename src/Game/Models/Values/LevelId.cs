using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Models;

/// <summary>The name of a level: its restaurant and its number there, both counted from 1. Written as "3-12".</summary>
[JsonConverter(typeof(LevelIdJsonConverter))]
public readonly record struct LevelId(int Restaurant, int Level) : IComparable<LevelId>
{
    public static readonly LevelId First = new(1, 1);

    /// <summary>The following number in the same restaurant, whether or not there is such a level.</summary>
    public LevelId Next => this with { Level = Level + 1 };

    /// <summary>Reads the digits at both ends of a text. An end without digits counts as 0.</summary>
    public static LevelId Parse(string? text)
    {
        text.ParseIntFromBegin(out var restaurant);
        text.ParseIntFromEnd(out var level);
        return new(restaurant, level);
    }

    /// <summary>Reads a text that begins and ends with digits. False, with 0-0, for all others.</summary>
    public static bool TryParse(string? text, out LevelId id)
    {
        var isComplete = text.ParseIntFromBegin(out var restaurant) & text.ParseIntFromEnd(out var level);
        id = isComplete ? new(restaurant, level) : default;
        return isComplete;
    }

    public int CompareTo(LevelId other) =>
        Restaurant != other.Restaurant ? Restaurant.CompareTo(other.Restaurant) : Level.CompareTo(other.Level);

    public static bool operator <(LevelId a, LevelId b) => a.CompareTo(b) < 0;

    public static bool operator <=(LevelId a, LevelId b) => a.CompareTo(b) <= 0;

    public static bool operator >(LevelId a, LevelId b) => a.CompareTo(b) > 0;

    public static bool operator >=(LevelId a, LevelId b) => a.CompareTo(b) >= 0;

    public override int GetHashCode() => Restaurant | (Level << 16);

    public override string ToString() => $"{Restaurant}-{Level}";
}
