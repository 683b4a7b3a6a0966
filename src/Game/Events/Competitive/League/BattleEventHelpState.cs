using SVCore;

namespace Game.Events;

/// <summary>The player reads the league's rules.</summary>
public sealed class BattleEventHelpState : BaseState
{
    protected override void OnPreload() => Preload<UIBattleEventHelpContext>();

    protected override void OnActivate() => Activate<UIBattleEventHelpContext>();

    protected override void OnDeactivate() => Deactivate<UIBattleEventHelpContext>();
}
