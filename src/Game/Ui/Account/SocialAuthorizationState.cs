using SVCore;

namespace Game.Ui;

/// <summary>The player signs in, so that his game follows him to other computers.</summary>
public sealed class SocialAuthorizationState : WindowState<UISocialAuthorizationContext>;

/// <summary>Reminds a player who has not signed in that he can.</summary>
public sealed class SocialAuthorizationReminderState : WindowState<UISocialAuthorizationReminderContext>;
