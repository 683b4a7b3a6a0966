namespace Game.Clients;

/// <summary>How patient a guest still is, from the first phase to the last. Pink and blue are extra time that was given to him.</summary>
public enum PatiencePhase
{
    Pink = -2,
    Blue = -1,
    Green = 0,
    Yellow = 1,
    Red = 2,
}
