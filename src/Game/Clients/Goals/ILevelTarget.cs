using Game.Config;

namespace Game.Clients;

/// <summary>What must be collected to win a level.</summary>
public interface ILevelTarget : IDisposable
{
    LevelTargetConfig.Targets Target { get; }

    Action? OnProgressChanged { get; set; }

    int TargetValue { get; }

    int CurrentValue { get; }

    /// <inheritdoc cref="ILevelTargetProgress.Estimated"/>
    int Estimated { get; }

    void Initialize(ConstraintContext context);

    bool IsSuccess();

    ILevelTargetProgress GetProgress();
}
