using Game.Config;

namespace Game.Clients;

/// <summary>Says how much of a target has been collected, for windows that show it.</summary>
public interface ILevelTargetProgress
{
    LevelTargetConfig.Targets Target { get; }

    int TargetValue { get; }

    int CurrentValue { get; }

    /// <summary>How much is still missing.</summary>
    int Estimated { get; }

    bool IsSuccess();
}
