// The name is also that of a counter in the interface, so this one has a namespace of its own.
namespace Game.World.Contexts;

/// <summary>To which part of the level's display something flies.</summary>
public enum ParticleTarget
{
    Unknown = 0,
    Likes = 1,
    Smiles = 2,
    Guests = 3,
    Medals = 4,
    PiggyBank = 5,
    CleanDishes = 6,
    Coins = 7,
}
