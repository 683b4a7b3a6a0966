using SVCore;

namespace Game.Ui;

/// <summary>The player signs in, so that his game follows him to other computers.</summary>
public sealed class SocialAuthorizationState : BaseState
{
    protected override void OnPreload() => Preload<UISocialAuthorizationContext>();

    protected override void OnActivate() => Activate<UISocialAuthorizationContext>();

    protected override void OnDeactivate() => Deactivate<UISocialAuthorizationContext>();
}

/// <summary>Reminds a player who has not signed in that he can.</summary>
public sealed class SocialAuthorizationReminderState : BaseState
{
    protected override void OnPreload() => Preload<UISocialAuthorizationReminderContext>();

    protected override void OnActivate() => Activate<UISocialAuthorizationReminderContext>();

    protected override void OnDeactivate() => Deactivate<UISocialAuthorizationReminderContext>();
}
