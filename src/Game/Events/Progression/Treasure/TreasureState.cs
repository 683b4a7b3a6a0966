using SVCore;

namespace Game.Events;

/// <summary>Where a lesson finds the lot that can be had now.</summary>
public sealed class TreasureStateData : RestorableStateData
{
    /// <summary>How many lots the player has taken.</summary>
    public int Tier { get; internal set; }

    /// <summary>The lot that can be had now; none until the window shows it. Ask anew each time, for the window moves its lots.</summary>
    public TreasureLotView? NextElement => FindNext?.Invoke();

    internal Func<TreasureLotView?>? FindNext { get; set; }
}

/// <summary>The player looks at a treasure.</summary>
public abstract class TreasureState<TWindow> : RestorableWindowState<TWindow> where TWindow : BaseContext
{
    public TreasureStateData GetData() => RawData as TreasureStateData ?? new();

    protected override void CreateDefaultData() => SetData(new TreasureStateData());
}

public sealed class EndlessTreasureState : TreasureState<UIEndlessTreasureContext>;

public sealed class EndlessTreasure_SnakeState : TreasureState<UIEndlessTreasure_SnakeContext>;
