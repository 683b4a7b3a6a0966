using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>A parameter of one sound, found once by its name. One that the sound lacks reads 0 and takes nothing.</summary>
public sealed class SoundParameter
{
    public SoundParameter(SoundInstance owner, string name, bool logsFailures)
    {
        (Owner, Name, Failed) = (owner, name, true);
        if (!owner.TryGetDescription(out var description))
        {
            Prod.Print(AlertLevel.Error, SoundInstance.LogGroup, $"Parameter {name} failed to initialize: there is no event description");
            return;
        }
        var result = description.GetParameter(name, out var found);
        if (result == SoundResult.Ok)
            (Id, Failed) = (found!.Id, false);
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

/// <summary>What a view keeps to steer one parameter of one sound. An index of -1 stands for none.</summary>
public struct SoundParameterHandle(SoundInstance instance, int index)
{
    public int Index { get; set; } = index;

    /// <summary>Not after the sound was released.</summary>
    public readonly void SetValue(float value)
    {
        if (instance != null && Index != -1)
            instance.SetParameter(Index, value);
    }
}
