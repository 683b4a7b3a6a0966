namespace Game.Clients;

/// <summary>What goes through a visitor's head while nobody serves him.</summary>
public enum ClientThought
{
    None = 0,
    Happy = 1,
    Neutral = 3,
    Food = 4,
    Weather = 5,
}
