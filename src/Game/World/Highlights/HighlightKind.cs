namespace Game.World;

/// <summary>The layer on which a lit thing is put.</summary>
public enum HighlightKind
{
    UI = 0,
    World = 1,

    /// <summary>The layer that goes with the camera.</summary>
    Auto = 2,
}

/// <summary>The camera through which a lit thing is seen.</summary>
public enum HighlightCameraKind
{
    /// <summary>The camera of the outermost canvas around the thing.</summary>
    UI = 0,

    /// <summary>The main camera.</summary>
    World = 1,

    /// <summary>The camera of the interface for what lies on a canvas, and the main camera for everything else.</summary>
    Auto = 2,
}
