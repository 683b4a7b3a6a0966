using SVCore;

namespace Game.Events;

/// <summary>The player looks at the league's rating.</summary>
public sealed class BattleEventState : WindowState<UIBattleEventContext>
{
    protected override void OnPreload() { }   // the menu keeps this window
}
