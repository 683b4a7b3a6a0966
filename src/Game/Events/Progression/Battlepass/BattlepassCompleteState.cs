using SVCore;

namespace Game.Events;

/// <summary>The player's season has ended. Who has left something there gets it now.</summary>
public sealed class BattlepassCompleteState : BaseRestorableState
{
    public sealed class BattlepassCompleteData(bool allCollected) : RestorableStateData
    {
        /// <summary>Nothing lies there any more, on neither side.</summary>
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
