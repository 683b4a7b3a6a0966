using SVCore;

namespace Game.Events;

/// <summary>A window that explains an event in a few pictures, and leads back to it.</summary>
public abstract class EventHelpContext : BaseUIContext
{
    [GameHotkey(InputActionType.NavBack)]
    public void Close() => GoBack();

    protected override void OnShadowClicked()
    {
        base.OnShadowClicked();
        Close();
    }
}

public sealed class UIPiggyBankHelpContext : EventHelpContext;

public sealed class UIRaceEventHelpContext : EventHelpContext;
