using System.Reactive.Disposables;
using Engine.Streams;
using Game.Config;

namespace Game.Clients;

/// <summary>A rule that is broken when the statistics of the level say so. It holds again when a second chance forgives that.</summary>
public abstract class BaseLevelConstraint(LevelConstraintConfig.Constraints constraint) : ILevelConstraint
{
    protected readonly CompositeDisposable Disposables = [];
    bool _failed;

    public Action<ILevelConstraint>? OnStatusChanged { get; set; }

    public LevelConstraintConfig.Constraints Constraint { get; } = constraint;

    public void Initialize(ConstraintContext context)
    {
        _failed = false;
        Disposables.Add(context.DetailedStats.Select(IsBroken).DistinctUntilChanged().Subscribe(SetFailed));
    }

    void SetFailed(bool isFailed)
    {
        _failed = isFailed;
        OnStatusChanged?.Invoke(this);
    }

    protected abstract bool IsBroken(LevelStatsSnapshot stats);

    public bool IsFailed() => _failed;

    public void Dispose() => Disposables.Dispose();
}

public sealed class LevelConstraintDropNotAllowed() : BaseLevelConstraint(LevelConstraintConfig.Constraints.DropNotAllowed)
{
    protected override bool IsBroken(LevelStatsSnapshot stats) => !stats.NoDrop;
}

public sealed class LevelConstraintMissOrderNotAllowed() : BaseLevelConstraint(LevelConstraintConfig.Constraints.MissOrderNotAllowed)
{
    protected override bool IsBroken(LevelStatsSnapshot stats) => stats.MissedWishes > 0;
}

public sealed class LevelConstraintFliesNotAllowed() : BaseLevelConstraint(LevelConstraintConfig.Constraints.FliesNotAllowed)
{
    protected override bool IsBroken(LevelStatsSnapshot stats) => !stats.IsClean;
}
