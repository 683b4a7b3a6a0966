namespace Game.Config;

/// <summary>Where to look for a level when the one that was asked for does not exist.</summary>
[Flags]
public enum LevelSearchDirection
{
    None = 0,
    Up = 1,
    Down = 2,
    Both = 3,
}
