using Engine;
using Game.Config;

namespace Game.Background;

/// <summary>The currency that upgrades of equipment cost.</summary>
public enum EnhancementCurrency
{
    Soft = 0,

    /// <summary>Points that each won level of the restaurant brings.</summary>
    UpgradePoints = 1,
}

/// <summary>Values of the game that the server can change. Until it does, they are the ones that ship with the game.</summary>
public interface IRemoteValues
{
    IReadOnlyReactiveValue<EnhancementCurrency> EnhancementCurrency { get; }

    /// <summary>The plan with which a new player begins.</summary>
    IReadOnlyReactiveValue<MonetizationPlan> PlanOnStart { get; }

    /// <summary>How much of the room is seen in a level; more than 1 shows more.</summary>
    IReadOnlyReactiveValue<float> IngameCameraScale { get; }

    /// <summary>The number of the design in which guests show their wishes.</summary>
    IReadOnlyReactiveValue<int> WishBubblesVariant { get; }
}
