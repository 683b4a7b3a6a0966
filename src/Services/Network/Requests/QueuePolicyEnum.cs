namespace Services.Network;

public enum QueuePolicyEnum
{
    /// <summary>The command waits for its turn, and until the player is signed in.</summary>
    Queued = 0,

    /// <summary>The command starts with the next frame, whatever else is on its way.</summary>
    ExecuteImmediate = 1,
}
