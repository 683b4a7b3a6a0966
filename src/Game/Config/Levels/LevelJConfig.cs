using Game.Models;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>A level: how long it lasts, its goal, its rules and its guests.</summary>
public sealed class LevelJConfig : JSONConfig, LevelJConfig.IWriteAccess
{
    [JsonProperty("d")] string? _description;
    [JsonProperty("id")] LevelId _number;
    [JsonProperty("dur")] long _duration;
    [JsonProperty("diff"), JsonConverter(typeof(IntEnumConverter))] DifficultyEnum _difficulty;
    [JsonProperty("target")] LevelTargetConfig _target = new();
    [JsonProperty("constraints")] LevelConstraintConfig _constraints = new();
    [JsonProperty("clients")] ClientSequenceJConfig _sequence = new();

    /// <summary>Writes the values while a configuration is converted. The game itself only reads them.</summary>
    public interface IWriteAccess
    {
        string? Description { get; set; }
        LevelId Number { get; set; }
        DifficultyEnum Difficulty { get; set; }
        long Duration { get; set; }
        LevelTargetConfig TargetConfig { get; set; }
        LevelConstraintConfig ConstraintsConfig { get; set; }
        ClientSequenceJConfig SequenceConfig { get; set; }
    }

    public string? Description => _description;

    public LevelId Number => _number;

    /// <summary>How long the level lasts, in seconds.</summary>
    public long Duration { get => _duration; set => _duration = value; }

    public DifficultyEnum Difficulty { get => _difficulty; set => _difficulty = value; }

    public LevelTargetConfig TargetConfig => _target;

    public LevelConstraintConfig ConstraintsConfig => _constraints;

    public ClientSequenceJConfig SequenceConfig => _sequence;

    public bool IsBonus => false;

    string? IWriteAccess.Description { get => _description; set => _description = value; }
    LevelId IWriteAccess.Number { get => _number; set => _number = value; }
    LevelTargetConfig IWriteAccess.TargetConfig { get => _target; set => _target = value; }
    LevelConstraintConfig IWriteAccess.ConstraintsConfig { get => _constraints; set => _constraints = value; }
    ClientSequenceJConfig IWriteAccess.SequenceConfig { get => _sequence; set => _sequence = value; }

    public override void Validate()
    {
        base.Validate();
        _target ??= new();
        _constraints ??= new();
        _sequence ??= new();
    }
}
