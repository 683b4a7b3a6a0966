namespace Game.Clients;

/// <summary>How patient a guest still is, in the order in which it goes. The first two are extra time that was given to him.</summary>
public enum PatiencePhase
{
    Pink = -2,
    Blue = -1,
    Green = 0,
    Yellow = 1,
    Red = 2,
}
