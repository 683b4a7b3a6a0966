using SVCore;

namespace Game.Events;

/// <summary>The player looks at the race.</summary>
public sealed class RaceEventState : BaseState
{
    protected override void OnActivate()
    {
        base.OnActivate();
        Activate<UIRaceEventContext>();
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        Deactivate<UIRaceEventContext>();
    }
}

/// <summary>The player reads the rules of the race.</summary>
public sealed class RaceEventHelpState : BaseState
{
    protected override void OnPreload() => Preload<UIRaceEventHelpContext>();

    protected override void OnActivate() => Activate<UIRaceEventHelpContext>();

    protected override void OnDeactivate() => Deactivate<UIRaceEventHelpContext>();
}
