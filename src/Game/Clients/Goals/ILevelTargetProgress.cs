using Game.Config;

namespace Game.Clients;

/// <summary>How far a target is, for those who show it.</summary>
public interface ILevelTargetProgress
{
    LevelTargetConfig.Targets Target { get; }

    int TargetValue { get; }

    int CurrentValue { get; }

    /// <summary>What is still missing.</summary>
    int Estimated { get; }

    bool IsSuccess();
}
