using SVCore;

namespace Game.Events;

/// <summary>The player looks at the piggy bank.</summary>
public sealed class PiggyBankState : BaseState
{
    protected override void OnPreload() => Preload<UIPiggyBankContext>();

    protected override void OnActivate() => Activate<UIPiggyBankContext>();

    protected override void OnDeactivate() => Deactivate<UIPiggyBankContext>();
}

/// <summary>The player reads how the piggy bank works.</summary>
public sealed class PiggyBankHelpState : BaseState
{
    protected override void OnPreload() => Preload<UIPiggyBankHelpContext>();

    protected override void OnActivate() => Activate<UIPiggyBankHelpContext>();

    protected override void OnDeactivate() => Deactivate<UIPiggyBankHelpContext>();
}
