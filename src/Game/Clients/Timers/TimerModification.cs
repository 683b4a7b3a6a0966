namespace Game.Clients;

/// <summary>What has changed the length of a timer.</summary>
[Flags]
public enum TimerModification
{
    None = 0,
    SpeedUp = 1,
}
