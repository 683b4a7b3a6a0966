namespace Game.Config;

/// <summary>What a modifier changes.</summary>
public enum ModifierKind
{
    None = 0,
    Velocity = 1,
    TimerScale = 2,
    Price = 3,
    Patience = 4,
}
