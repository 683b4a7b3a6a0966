namespace Services.Network;

public enum AuthPolicyEnum
{
    /// <summary>Waits until the player is signed in.</summary>
    RequireAuth = 0,

    NoAuth = 1,
}
