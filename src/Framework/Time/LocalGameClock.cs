using Engine;

namespace SVCore;

/// <summary>The clock of the player's computer. The game uses it until it has a better one.</summary>
public sealed class LocalGameClock : BaseGameClock
{
    public override DateTime Now => Calendar.Now;

    public override TimeSpan DebugOffset { get; protected set; }
}
