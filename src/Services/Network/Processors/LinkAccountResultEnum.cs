namespace Services.Network;

public enum LinkAccountResultEnum
{
    Success = 0,
    Failed = 1,

    /// <summary>The account has an identity at that service already.</summary>
    NetworkUsed = 2,

    /// <summary>The identity belongs to another account, which the player can switch to.</summary>
    LinkedToAnotherAccount = 3,

    /// <summary>The account has no other identity, and without this one nobody could open it any more.</summary>
    LastNetwork = 4,
}
