using Engine;
using SVCore;

namespace Game.Background;

/// <summary>The game's time is universal, so that no journey and no summer time moves what a player waits for.</summary>
public sealed class GameClock : BaseGameClock
{
    readonly DebugTimeOffsetStore _debugOffset = new();

    /// <summary>Developers can go on to another day; players cannot.</summary>
    public override DateTime Now => App.IsDevelopment ? Calendar.UtcNow + DebugOffset : Calendar.UtcNow;

    public override TimeSpan DebugOffset
    {
        get => _debugOffset.Offset;
        protected set => _debugOffset.Offset = value;
    }
}
