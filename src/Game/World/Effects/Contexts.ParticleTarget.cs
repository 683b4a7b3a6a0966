// A counter in the interface is called ParticleTarget too, so this one has a namespace of its own.
namespace Game.World.Contexts;

/// <summary>The parts of the level's display to which things fly.</summary>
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
