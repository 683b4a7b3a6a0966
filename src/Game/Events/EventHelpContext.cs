using Game.Ui;

namespace Game.Events;

/// <summary>A window that explains an event in a few pictures, and leads back to it.</summary>
public abstract class EventHelpContext : ReturningContext;

public sealed class UIPiggyBankHelpContext : EventHelpContext;

public sealed class UIRaceEventHelpContext : EventHelpContext;
