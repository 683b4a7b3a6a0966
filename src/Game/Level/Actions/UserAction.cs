using SVCore;

namespace Game.Level;

/// <summary>Something that the player did, with the step of the level in which he did it.</summary>
/// <param name="Type">What he did: <see cref="Tap"/> or <see cref="HandAction"/>.</param>
/// <param name="TargetId">Id of what was tapped; null for a hand.</param>
/// <param name="Hand">Which hand of the waiter was meant; 0 for a tap.</param>
public readonly record struct UserAction(long Tick, int Type, string? TargetId, int Hand)
{
    public const int Tap = 0, HandAction = 1;

    public static UserAction Create(string targetId) => new(CoreHub.TimeTools.ModelFrames, Tap, targetId, 0);

    public static UserAction CreateHandAction(int hand) => new(CoreHub.TimeTools.ModelFrames, HandAction, null, hand);
}
