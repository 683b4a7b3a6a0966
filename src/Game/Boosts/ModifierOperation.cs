namespace Game.Boosts;

public enum ModifierOperation
{
    Unknown = 0,
    Addition = 1,
    Multiplication = 2,
    Override = 3,
}
