using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>The rules of a level: what must not happen in it.</summary>
[JsonConverter(typeof(LevelConstraintJsonConverter))]
public sealed class LevelConstraintConfig
{
    [JsonConverter(typeof(SafeEnumConverter))]
    public enum Constraints
    {
        DropNotAllowed = 0,

        /// <summary>No served wish may run out of patience.</summary>
        MissOrderNotAllowed = 1,

        FliesNotAllowed = 2,
    }

    public LevelConstraintConfig() : this([]) { }

    public LevelConstraintConfig(Constraints[] list) => List = list;

    public Constraints[] List { get; }
}
