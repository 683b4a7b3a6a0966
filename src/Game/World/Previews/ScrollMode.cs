namespace Game.World;

/// <summary>What moves a scroll view.</summary>
public enum ScrollMode
{
    /// <summary>It glides onto an item, or rests there.</summary>
    Discrete = 0,

    /// <summary>The player holds it.</summary>
    Drag = 1,

    /// <summary>He has let go, and it slows down.</summary>
    Inertia = 2,
}
