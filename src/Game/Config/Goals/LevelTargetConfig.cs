using Game.Clients;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>The goal of a level: what has to be collected, and how much of it.</summary>
[JsonConverter(typeof(LevelTargetJsonConverter))]
public sealed class LevelTargetConfig
{
    [JsonConverter(typeof(SafeEnumConverter))]
    public enum Targets
    {
        Bucks = 0,
        Likes = 1,
        Smiles = 2,

        /// <summary>Guests who were served to the end of their visit.</summary>
        Guests = 3,
    }

    public LevelTargetConfig() { }

    public LevelTargetConfig(Targets target, int value) => (Target, Value) = (target, value);

    public Targets Target { get; }

    public int Value { get; }

    /// <inheritdoc cref="LevelTargetFactory"/>
    public ILevelTarget? Construct() => LevelTargetFactory.Get(Target, Value);
}
