using Engine;
using SVCore;
using Varnholt.AppModules.Settings.Application;

namespace Game.Ui;

/// <summary>Says where the small print is found, and goes on when the player has agreed.</summary>
[GameHotkeyBlocker]
public sealed class UIPrivacyContext : BaseUIContext
{
    Action? _okClick;

    public static void Show(Action? okClick)
    {
        if (CoreHub.ContextManager.Activate<UIPrivacyContext>() is { } window)
            window._okClick = okClick;
    }

    public void PrivacyClickHandler() => Open(ApplicationSettings.Instance?.Policy?.PrivacyPolicyLink);

    public void TermsClickHandler() => Open(ApplicationSettings.Instance?.Policy?.TermsLink);

    public void OkClickHandler()
    {
        if (IsStatesBusy)
            return;
        Deactivate<UIPrivacyContext>();
        _okClick?.Invoke();
    }

    static void Open(string? address)
    {
        if (!IsStatesBusy && !string.IsNullOrEmpty(address))
            App.OpenAddress(address);
    }
}
