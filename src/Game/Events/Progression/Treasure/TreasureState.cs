using SVCore;

namespace Game.Events;

/// <summary>How a lesson finds the lot that can be had now.</summary>
public sealed class TreasureStateData : RestorableStateData
{
    /// <summary>How many lots the player has taken.</summary>
    public int Tier { get; internal set; }

    /// <summary>None until the window shows it. Ask again when time has passed: the window moves its lots.</summary>
    public TreasureLotView? NextElement => FindNext?.Invoke();

    internal Func<TreasureLotView?>? FindNext { get; set; }
}

/// <summary>A treasure's window lies over the menu.</summary>
public abstract class TreasureState<TWindow> : BaseRestorableState where TWindow : BaseContext
{
    public TreasureStateData GetData() => RawData as TreasureStateData ?? new();

    protected override void CreateDefaultData() => SetData(new TreasureStateData());

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<TWindow>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<TWindow>();
    }

    protected override void OnDisableState()
    {
        Deactivate<TWindow>();
        base.OnDisableState();
    }
}

public sealed class EndlessTreasureState : TreasureState<UIEndlessTreasureContext>;

public sealed class EndlessTreasure_SnakeState : TreasureState<UIEndlessTreasure_SnakeContext>;
