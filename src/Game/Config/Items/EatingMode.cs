namespace Game.Config;

/// <summary>How a guest eats or drinks an item.</summary>
public enum EatingMode
{
    None = 0,
    KnifeAndFork = 1,
    EatWithHands = 2,
    Drink = 3,
    Hold = 4,
    Sticks = 5,
}
