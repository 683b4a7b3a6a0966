namespace Game.Boosts;

/// <summary>How long a boost works.</summary>
public enum BoostActivationType
{
    OneShot = 0,
    Timed = 1,
    Infinite = 2,
}
