using Engine;

namespace SVCore;

/// <summary>The time of the player's own clock, until the game brings a better one.</summary>
public sealed class LocalGameClock : BaseGameClock
{
    public override DateTime Now => Calendar.Now;

    public override TimeSpan DebugOffset { get; protected set; }
}
