using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// A parameter of a sound, which is looked for only once. A missing parameter has the value 0, and setting it does nothing.
/// </summary>
public sealed class SoundParameter
{
    public SoundParameter(SoundInstance owner, string name, bool logsFailures)
    {
        Owner = owner;
        Name = name;
        Failed = true;
        if (!owner.TryGetDescription(out var description))
        {
            Prod.Print(AlertLevel.Error, SoundInstance.LogGroup, $"Parameter {name} failed to initialize: there is no event description");
            return;
        }
        var result = description.GetParameter(name, out var found);
        if (result == SoundResult.Ok)
        {
            Id = found!.Id;
            Failed = false;
        }
        else if (logsFailures)
            Prod.Print(AlertLevel.Error, SoundInstance.LogGroup, $"Parameter {name} failed to initialize: {result}");
    }

    public SoundInstance Owner { get; }

    public string Name { get; }

    public ParameterId Id { get; }

    public bool Failed { get; }

    public float Value
    {
        get => Failed ? 0 : Owner.GetParameter(Id);
        set => Owner.SetParameter(this, value);
    }
}

/// <summary>A view's handle for a parameter of a sound. An index of -1 stands for no parameter.</summary>
public struct SoundParameterHandle(SoundInstance instance, int index)
{
    public int Index { get; set; } = index;

    /// <summary>Sets the parameter. This must not be called after the sound was released.</summary>
    public readonly void SetValue(float value)
    {
        if (instance != null && Index != -1)
            instance.SetParameter(Index, value);
    }
}
