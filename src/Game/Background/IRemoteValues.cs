using Engine;
using Game.Config;

namespace Game.Background;

/// <summary>With what better equipment is paid.</summary>
public enum EnhancementCurrency
{
    Soft = 0,

    /// <summary>Points that each won level of the restaurant brings.</summary>
    UpgradePoints = 1,
}

/// <summary>Numbers of the game that can be changed from afar. Until then they are what the game has brought along.</summary>
public interface IRemoteValues
{
    IReadOnlyReactiveValue<EnhancementCurrency> EnhancementCurrency { get; }

    /// <summary>What a new player begins with.</summary>
    IReadOnlyReactiveValue<MonetizationPlan> PlanOnStart { get; }

    /// <summary>How much of the room is seen in a level; more than 1 shows more.</summary>
    IReadOnlyReactiveValue<float> IngameCameraScale { get; }

    /// <summary>The number of the design in which guests show their wishes.</summary>
    IReadOnlyReactiveValue<int> WishBubblesVariant { get; }
}
