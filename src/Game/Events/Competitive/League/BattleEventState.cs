using SVCore;

namespace Game.Events;

/// <summary>The player looks at the league's rating.</summary>
public sealed class BattleEventState : BaseState
{
    protected override void OnActivate()
    {
        base.OnActivate();
        Activate<UIBattleEventContext>();
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        Deactivate<UIBattleEventContext>();
    }
}
