namespace Game.Config;

/// <summary>What flies from guests to the top of the screen.</summary>
public enum FloatingParticleKind
{
    None = 0,
    Likes = 2,
    Smile = 3,
    Bucks = 6,
    DoubleBucks = 7,
}
