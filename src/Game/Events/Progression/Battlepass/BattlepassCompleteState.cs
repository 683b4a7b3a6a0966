using SVCore;

namespace Game.Events;

/// <summary>The player's season has ended. What he has left in the season menu he gets now.</summary>
public sealed class BattlepassCompleteState : BaseRestorableState
{
    public sealed class BattlepassCompleteData(bool allCollected) : RestorableStateData
    {
        /// <summary>True when nothing is left in the season menu, neither on the free nor on the golden side.</summary>
        public bool AllCollected { get; } = allCollected;
    }

    public BattlepassCompleteData? Data => RawData as BattlepassCompleteData;

    protected override void CreateDefaultData()
    {
        base.CreateDefaultData();
        SetData(new BattlepassCompleteData(allCollected: false));
    }

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIBattlepassCompleteContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        if (Data is { AllCollected: true })
            Activate<UIBattlepassCompleteContext>();
        else
            Activate<UIBattlepassNonCollectedCompleteContext>();
    }

    protected override void OnDisableState()
    {
        Deactivate<UIBattlepassCompleteContext>();
        Deactivate<UIBattlepassNonCollectedCompleteContext>();
        base.OnDisableState();
    }
}
