namespace Engine;

/// <summary>
/// A parameter's name as a number. The same name has the same id in every event, so an id that was
/// looked up in one event serves for all that declare the parameter.
/// </summary>
public readonly record struct ParameterId(int Value)
{
    public bool IsValid => Value != 0;
}
