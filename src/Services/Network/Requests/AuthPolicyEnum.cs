namespace Services.Network;

public enum AuthPolicyEnum
{
    /// <summary>The command waits until the player is signed in.</summary>
    RequireAuth = 0,

    NoAuth = 1,
}
