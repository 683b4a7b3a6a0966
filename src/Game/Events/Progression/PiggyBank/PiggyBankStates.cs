using SVCore;

namespace Game.Events;

/// <summary>The player looks at the piggy bank.</summary>
public sealed class PiggyBankState : WindowState<UIPiggyBankContext>;

/// <summary>The player reads how the piggy bank works.</summary>
public sealed class PiggyBankHelpState : WindowState<UIPiggyBankHelpContext>;
