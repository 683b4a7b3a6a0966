using SVCore;

namespace Game.Events;

/// <summary>The player looks at the season menu.</summary>
public sealed class BattlepassState : WindowState<UIBattlepassContext>;
