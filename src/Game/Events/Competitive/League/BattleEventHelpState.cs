using SVCore;

namespace Game.Events;

/// <summary>The player reads the league's rules.</summary>
public sealed class BattleEventHelpState : WindowState<UIBattleEventHelpContext>;
