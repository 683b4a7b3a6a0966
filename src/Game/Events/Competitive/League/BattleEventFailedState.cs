using SVCore;

namespace Game.Events;

/// <summary>The player learns that his season has brought no prize.</summary>
public sealed class BattleEventFailedState : BaseState
{
    protected override void OnPreload() => Preload<UIBattleEventFailedContext>();

    protected override void OnActivate() => Activate<UIBattleEventFailedContext>();

    protected override void OnDeactivate() => Deactivate<UIBattleEventFailedContext>();
}
