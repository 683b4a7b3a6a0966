using SVCore;

namespace Game.Events;

/// <summary>The player looks at the race.</summary>
public sealed class RaceEventState : WindowState<UIRaceEventContext>
{
    protected override void OnPreload() { }   // the menu keeps this window
}

/// <summary>The player reads the rules of the race.</summary>
public sealed class RaceEventHelpState : WindowState<UIRaceEventHelpContext>;
