using Engine;

namespace SVCore;

/// <summary>
/// The sounds of a view, which end together with it. A sound that the view has not been given is replaced by a silent one, so that the view
/// need not ask each time.
/// </summary>
public sealed class SoundInstanceGroup : IDisposable
{
    readonly List<SoundInstance> _instances = [];

    /// <summary>Makes a sound. The answer is null when neither the event nor a substitute exists.</summary>
    public SoundInstance? CreateInstance(string path, string fallbackPath = SoundSystem.SilentEvent)
    {
        var known = ResolveEventPath(path, fallbackPath);
        return known == "" ? null : Keep(() => new(known));
    }

    /// <summary>Makes a sound. The answer is null when content names an event that does not exist.</summary>
    public SoundInstance? CreateInstance(EventReference reference, string fallbackPath = SoundSystem.SilentEvent) =>
        reference.IsSet ? Keep(() => new(reference)) : CreateInstance("", SoundSystem.SilentEvent);

    /// <summary>The first event that exists: the given one, its substitute, or the silent one. Empty when there is none.</summary>
    public static string ResolveEventPath(string path, string fallbackPath)
    {
        foreach (var known in (ReadOnlySpan<string>)[path, fallbackPath, SoundSystem.SilentEvent])
            if (SoundSystem.HasEvent(known))
                return known;
        return "";
    }

    public void Dispose()
    {
        foreach (var instance in _instances)
            instance.Release();
        _instances.Clear();
    }

    SoundInstance? Keep(Func<SoundInstance> create)
    {
        try
        {
            var instance = create();
            _instances.Add(instance);
            return instance;
        }
        catch (Exception)
        {
            return null;   // the view goes on without the sound
        }
    }
}
