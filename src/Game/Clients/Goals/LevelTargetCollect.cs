using System.Reactive.Disposables;
using Engine.Streams;
using Game.Config;

namespace Game.Clients;

/// <summary>A target that is reached when enough of something has been collected.</summary>
public abstract class LevelTargetCollect(LevelTargetConfig.Targets target, int targetValue) : ILevelTarget, ILevelTargetProgress
{
    protected readonly CompositeDisposable Disposables = [];

    public LevelTargetConfig.Targets Target { get; } = target;

    public Action? OnProgressChanged { get; set; }

    public int TargetValue { get; } = targetValue;

    public int CurrentValue { get; private set; }

    public int Estimated { get; private set; } = targetValue;

    public void Initialize(ConstraintContext context)
    {
        (CurrentValue, Estimated) = (0, TargetValue);
        Disposables.Add(Follow(context).Subscribe(value =>
        {
            (CurrentValue, Estimated) = (value, Math.Max(0, TargetValue - value));
            OnProgressChanged?.Invoke();
        }));
    }

    /// <summary>How much has been collected, after every change.</summary>
    protected abstract IObservable<int> Follow(ConstraintContext context);

    public bool IsSuccess() => CurrentValue >= TargetValue;

    public ILevelTargetProgress GetProgress() => this;

    public void Dispose() => Disposables.Dispose();
}

public sealed class LevelTargetCollectBucks(int value) : LevelTargetCollect(LevelTargetConfig.Targets.Bucks, value)
{
    protected override IObservable<int> Follow(ConstraintContext context) =>
        context.MainStats.Earned.Changed.Select(static change => change.Total).Where(total => total != CurrentValue);
}

public sealed class LevelTargetCollectLikes(int value) : LevelTargetCollect(LevelTargetConfig.Targets.Likes, value)
{
    protected override IObservable<int> Follow(ConstraintContext context) => context.DetailedStats.Select(static stats => stats.Likes).DistinctUntilChanged();
}

public sealed class LevelTargetCollectSmiles(int value) : LevelTargetCollect(LevelTargetConfig.Targets.Smiles, value)
{
    protected override IObservable<int> Follow(ConstraintContext context) => context.DetailedStats.Select(static stats => stats.Smiles).DistinctUntilChanged();
}

public sealed class LevelTargetCollectGuests(int value) : LevelTargetCollect(LevelTargetConfig.Targets.Guests, value)
{
    protected override IObservable<int> Follow(ConstraintContext context) => context.DetailedStats.Select(static stats => stats.ServedClients).DistinctUntilChanged();
}
