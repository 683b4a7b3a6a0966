namespace Services.Network;

public enum QueuePolicyEnum
{
    /// <summary>One after the other, and only while the player is signed in.</summary>
    Queued = 0,

    /// <summary>With the next frame, whatever else is on its way.</summary>
    ExecuteImmediate = 1,
}
