using SVCore;

namespace Game.Ui;

/// <summary>Invites the player to sign in.</summary>
public sealed class UISocialAuthorizationReminderContext : BaseUIContext
{
    public void SignIn()
    {
        if (!IsStatesBusy)
            GoBack(static () => SwitchState<SocialAuthorizationState>(addToStack: true));
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Back() => GoBack();

    protected override void OnShadowClicked() => Back();
}
