using Engine;
using SVCore;

namespace Game.Events;

/// <summary>How a lesson finds the lot that can be had now.</summary>
public interface ITreasureStateData
{
    int Tier { get; }

    /// <summary>None until the window shows it.</summary>
    ITreasureElement? NextElement { get; }
}

/// <summary>A lot as a treasure's window shows it.</summary>
public interface ITreasureElement
{
    SceneObject? BuyButtonObject { get; }
}

/// <summary>A treasure's window lies over the menu.</summary>
public abstract class TreasureState<TWindow> : BaseRestorableState where TWindow : BaseContext
{
    public sealed class StateData : RestorableStateData, ITreasureStateData
    {
        public int Tier { get; set; }

        public ITreasureElement? NextElement { get; set; }
    }

    public StateData GetData() => RawData as StateData ?? new();

    protected override void CreateDefaultData() => SetData(new StateData());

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
