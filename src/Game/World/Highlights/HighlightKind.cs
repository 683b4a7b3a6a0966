namespace Game.World;

/// <summary>On which of the two lit layers a thing is put.</summary>
public enum HighlightKind
{
    UI = 0,
    World = 1,

    /// <summary>The layer that goes with the camera.</summary>
    Auto = 2,
}

/// <summary>Through whose eyes a lit thing is seen.</summary>
public enum HighlightCameraKind
{
    /// <summary>The camera of its outermost canvas.</summary>
    UI = 0,

    /// <summary>The main camera.</summary>
    World = 1,

    /// <summary>The interface's for what has a rectangle, the main camera for the rest.</summary>
    Auto = 2,
}
