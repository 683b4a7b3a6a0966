using Game.Config;

namespace Game.Clients;

/// <summary>What a guest eats, drinks or holds, and how.</summary>
public sealed record ClientConsumption(EatingMode EatingMode, BaseItemConfig Item);
