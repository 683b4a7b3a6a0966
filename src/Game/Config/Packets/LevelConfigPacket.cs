using Game.Models;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>One level of the document. Only its first variant is played.</summary>
public sealed class LevelConfigPacket
{
    public LevelId id;
    public LevelVariantConfigPacket[]? variants;
}

public sealed class LevelVariantConfigPacket
{
    public long version;

    /// <summary>In seconds; below 1 the usual length counts.</summary>
    public long duration;
    public LevelTargetConfigPacket? target;
    public LevelConstraintConfig.Constraints[]? constraints;

    [JsonConverter(typeof(SafeEnumConverter))]
    public DifficultyEnum difficulty;
    public LevelClientConfigPacket[]? clients;
}

public sealed class LevelTargetConfigPacket
{
    public LevelTargetConfig.Targets target;
    public int amount;
}

/// <summary>One guest of a level. Chances are in percent.</summary>
public sealed class LevelClientConfigPacket
{
    /// <summary>That of a trait.</summary>
    public string? name;
    public TimeToArriveStructPacket? timeToArrive;
    public int preDishChance;
    public int vendingChance;
    public int photoChance;
    public int toiletChance;
    public int heaterChance;
    public int buffetChance;
}

public sealed class TimeToArriveStructPacket
{
    /// <summary>In seconds after the level has begun.</summary>
    public RangeInt? time;

    /// <summary>Comes together with the guest before; the time does not count then.</summary>
    public bool grouped;
}
