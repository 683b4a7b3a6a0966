using Game.Boosts;
using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Level;

/// <summary>What a session needs of the rest of the game. A level can be played without what may be null.</summary>
public sealed record LevelSessionSetup
{
    public required LevelJConfig Level { get; init; }
    public required RestaurantConfig Restaurant { get; init; }
    public required RestaurantView View { get; init; }
    public required AgentManager Agents { get; init; }
    public required GameEvents Events { get; init; }
    public required GameFeatures Features { get; init; }

    /// <summary>The queue of the player's actions, which outlives the session.</summary>
    public required UserActionQueue UserActions { get; init; }

    public required FormulasEvaluator Formulas { get; init; }
    public required ModifiersContext Modifiers { get; init; }
    public RestaurantSounds? Sounds { get; init; }
    public ParticleControllerContext? Particles { get; init; }
    public EquipmentData? Equipment { get; init; }
    public ICurrencyWallet? Wallet { get; init; }
    public ClientTraitJDB? ClientTraits { get; init; }
    public ClientViewsDB? ClientViews { get; init; }
    public PlayerModel? Player { get; init; }
    public BoostsContext? Boosts { get; init; }
}
