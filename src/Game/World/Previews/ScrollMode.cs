namespace Game.World;

/// <summary>What moves a scroll view.</summary>
public enum ScrollMode
{
    /// <summary>The row glides onto an item, or rests there.</summary>
    Discrete = 0,

    /// <summary>The player drags the row.</summary>
    Drag = 1,

    /// <summary>The player has let go, and the row runs on and slows down.</summary>
    Inertia = 2,
}
