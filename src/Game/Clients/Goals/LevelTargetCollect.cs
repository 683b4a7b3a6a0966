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

    public int Estimated => Math.Max(0, TargetValue - CurrentValue);

    public void Initialize(ConstraintContext context)
    {
        CurrentValue = 0;
        Disposables.Add(Follow(context).Subscribe(SetCurrentValue));
    }

    void SetCurrentValue(int value)
    {
        CurrentValue = value;
        OnProgressChanged?.Invoke();
    }

    /// <summary>Tells how much has been collected, after every change.</summary>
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
    protected override IObservable<int> Follow(ConstraintContext context) =>
        context.DetailedStats.Select(static stats => stats.Likes).DistinctUntilChanged();
}

public sealed class LevelTargetCollectSmiles(int value) : LevelTargetCollect(LevelTargetConfig.Targets.Smiles, value)
{
    protected override IObservable<int> Follow(ConstraintContext context) =>
        context.DetailedStats.Select(static stats => stats.Smiles).DistinctUntilChanged();
}

public sealed class LevelTargetCollectGuests(int value) : LevelTargetCollect(LevelTargetConfig.Targets.Guests, value)
{
    protected override IObservable<int> Follow(ConstraintContext context) =>
        context.DetailedStats.Select(static stats => stats.ServedClients).DistinctUntilChanged();
}
