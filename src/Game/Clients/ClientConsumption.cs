using Game.Config;

namespace Game.Clients;

/// <summary>What a guest has, and what he does with it.</summary>
public sealed record ClientConsumption(EatingMode EatingMode, BaseItemConfig Item);
