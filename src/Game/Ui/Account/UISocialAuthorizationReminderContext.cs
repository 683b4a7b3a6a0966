namespace Game.Ui;

/// <summary>Invites the player to sign in.</summary>
public sealed class UISocialAuthorizationReminderContext : ReturningContext
{
    public void SignIn()
    {
        if (!IsStatesBusy)
            GoBack(static () => OpenState<SocialAuthorizationState>());
    }
}
