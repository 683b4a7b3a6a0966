using Game.Boosts;
using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Level;

/// <summary>What a session needs of the rest of the game.</summary>
/// <param name="UserActions">The queue of the player's actions, which outlives the session.</param>
public sealed record LevelSessionSetup(LevelJConfig Level, RestaurantConfig Restaurant, RestaurantView View, AgentManager Agents,
    GameEvents Events, GameFeatures Features, UserActionQueue UserActions, RestaurantSounds? Sounds,
    FormulasEvaluator Formulas, ModifiersContext Modifiers, ParticleControllerContext? Particles = null,
    EquipmentData? Equipment = null, ICurrencyWallet? Wallet = null,
    ClientTraitJDB? ClientTraits = null, ClientViewsDB? ClientViews = null,
    PlayerModel? Player = null, BoostsContext? Boosts = null);
