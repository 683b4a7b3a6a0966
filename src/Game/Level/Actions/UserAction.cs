using SVCore;

namespace Game.Level;

/// <summary>Something that the player did, with the step of the level in which he did it.</summary>
/// <param name="Type">0 for a tap on something, 1 for a hand.</param>
/// <param name="TargetId">What was tapped; none for a hand.</param>
public readonly record struct UserAction(long Tick, int Type, string? TargetId, int Hand)
{
    public const int Tap = 0, HandAction = 1;

    public static UserAction Create(string targetId) => new(CoreHub.TimeTools.ModelFrames, Tap, targetId, 0);

    public static UserAction CreateHandAction(int hand) => new(CoreHub.TimeTools.ModelFrames, HandAction, null, hand);
}
