using Game.Models;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>A level of the document. Only its first variant is played.</summary>
public sealed class LevelConfigPacket
{
    public LevelId id;
    public LevelVariantConfigPacket[]? variants;
}

public sealed class LevelVariantConfigPacket
{
    public long version;

    /// <summary>How long the level lasts, in seconds. Below 1, it lasts as long as usual.</summary>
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

/// <summary>A guest of a level. Chances are in percent.</summary>
public sealed class LevelClientConfigPacket
{
    /// <summary>The name of the trait that the guest has.</summary>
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
    /// <summary>When the guest comes, in seconds after the beginning of the level.</summary>
    public RangeInt? time;

    /// <summary>True when the guest comes together with the one before him, whatever the time says.</summary>
    public bool grouped;
}
