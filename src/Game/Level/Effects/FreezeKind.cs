namespace Game.Level;

/// <summary>What can hold parts of a level still.</summary>
public enum FreezeKind
{
    None = 0,

    /// <summary>Guests stand still, and no new ones come.</summary>
    Freeze = 1,
}
