using Engine;

namespace SVCore;

/// <summary>
/// The sounds of one view: they end with it. A view gets a silent sound in place of one that it has not been given, so that it
/// need not ask each time.
/// </summary>
public sealed class SoundInstanceGroup : IDisposable
{
    readonly List<SoundInstance> _instances = [];

    /// <summary>None when neither the event nor a substitute exists.</summary>
    public SoundInstance? CreateInstance(string path, string fallbackPath = SoundSystem.SilentEvent) =>
        ResolveEventPath(path, fallbackPath) is { Length: > 0 } known ? Keep(() => new(known)) : null;

    /// <summary>None when content names an event that does not exist.</summary>
    public SoundInstance? CreateInstance(EventReference reference, string fallbackPath = SoundSystem.SilentEvent) =>
        reference.IsSet ? Keep(() => new(reference)) : CreateInstance("", SoundSystem.SilentEvent);

    /// <summary>The first of the two that exists, else the silent event, else nothing.</summary>
    public static string ResolveEventPath(string path, string fallbackPath) =>
        SoundSystem.HasEvent(path) ? path
        : SoundSystem.HasEvent(fallbackPath) ? fallbackPath
        : SoundSystem.HasEvent(SoundSystem.SilentEvent) ? SoundSystem.SilentEvent
        : "";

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
