namespace Game.Config;

/// <summary>Where an item is seen. That decides at which point its picture is held.</summary>
public enum ItemViewKind
{
    SmallIcon = 0,
    StandingIdle = 1,
    GrabbedIdle = 2,
    StandingInUse = 3,
    GrabbedInUse = 4,
    LargeIcon = 5,
}
