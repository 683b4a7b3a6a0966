namespace Engine;

/// <summary>A value that game code moves to change how an event sounds.</summary>
public sealed record EventParameter(string Name, ParameterId Id, float Default)
{
    /// <summary>Decibels at value 0 and at value 1.</summary>
    public (float AtZero, float AtOne) Volume { get; init; }

    /// <summary>One value for the whole game, whichever event plays.</summary>
    public bool IsGlobal { get; init; }
}
