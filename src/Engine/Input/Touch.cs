namespace Engine;

public enum TouchPhase
{
    None,
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>A finger on the screen, in pixels from the lower left corner. Ids count up and never come again.</summary>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase)
{
    /// <summary>The way of the finger since the last frame.</summary>
    public Vector2 Delta { get; init; }

    public float Pressure { get; init; }

    public float Radius { get; init; }

    public bool IsDown => Phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary;
}
