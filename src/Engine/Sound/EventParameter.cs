namespace Engine;

/// <summary>A value that game code moves to change how an event sounds.</summary>
[Authored]
public sealed class EventParameter
{
    ParameterId _id;

    [field: Authored]
    public string Name { get; init; } = "";

    [field: Authored]
    public float Default { get; init; }

    /// <summary>Decibels at value 0 and at value 1.</summary>
    [field: Authored]
    public Vector2 Volume { get; init; }

    /// <summary>A second piece that runs in step with the event's own and is as loud as this value.</summary>
    [field: Authored]
    public SoundSource Layer { get; init; }

    /// <summary>Whether all events share one value, moved by <see cref="SoundSystem.SetParameter"/>.</summary>
    [field: Authored]
    public bool IsGlobal { get; init; }

    public ParameterId Id
    {
        get
        {
            if (!_id.IsValid)
                _id = SoundSystem.GetParameterId(Name);
            return _id;
        }
    }
}
