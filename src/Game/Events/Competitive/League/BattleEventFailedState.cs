using SVCore;

namespace Game.Events;

/// <summary>The player learns that his season has brought no prize.</summary>
public sealed class BattleEventFailedState : WindowState<UIBattleEventFailedContext>;
