using Engine;

namespace Game.Startup;

/// <summary>Numbers of the game that can be changed from afar. Until then they are what the game has brought along.</summary>
public interface IRemoteValues
{
    /// <summary>How much of the room is seen in a level; more than 1 shows more.</summary>
    IReadOnlyReactiveValue<float> IngameCameraScale { get; }

    /// <summary>The number of the design in which guests show their wishes.</summary>
    IReadOnlyReactiveValue<int> WishBubblesVariant { get; }
}
