using Engine;
using SVCore;

namespace Game.Background;

/// <summary>The game's clock. It shows universal time, so that neither a journey nor summer time changes how long a player waits.</summary>
public sealed class GameClock : BaseGameClock
{
    readonly DebugTimeOffsetStore _debugOffset = new();

    /// <summary>The present time. Developers can move it to another day, players cannot.</summary>
    public override DateTime Now => App.IsDevelopment ? Calendar.UtcNow + DebugOffset : Calendar.UtcNow;

    public override TimeSpan DebugOffset
    {
        get => _debugOffset.Offset;
        protected set => _debugOffset.Offset = value;
    }
}
