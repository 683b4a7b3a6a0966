namespace SVCore;

/// <summary>A kind of hints, for the code that has registered it. That code disposes it when it ends.</summary>
public sealed class Hints<T> : IDisposable where T : FloatingHint
{
    readonly FloatingHintManager _host;
    readonly string _key;

    internal Hints(FloatingHintManager host, string key) => (_host, _key) = (host, key);

    /// <summary>Gives a hint that is not shown yet. Null without a camera for the world.</summary>
    public T? Spawn() => _host.Spawn(_key) as T;

    /// <summary>Shows a hint in front of the others of its kind.</summary>
    /// <param name="showTime">Seconds of real time for which the hint is shown; 0 until somebody releases it.</param>
    public T? Spawn(float showTime) => Show(showTime, sendBack: false);

    public T? Spawn(float showTime, out T? hint) => hint = Spawn(showTime);

    /// <summary>Shows a hint behind the others of its kind.</summary>
    public T? SpawnBackgrounded(float showTime) => Show(showTime, sendBack: true);

    public T? SpawnBackgrounded(float showTime, out T? hint) => hint = SpawnBackgrounded(showTime);

    public void KillAll() => _host.Kill(_key);

    public void Dispose() => _host.Dispose(_key);

    T? Show(float showTime, bool sendBack)
    {
        if (_host.Spawn(_key) is not { } hint)
            return null;
        hint.Show(showTime, sendBack);
        // Showing stops all movement, so the usual one of the kind begins again.
        hint.SetAnimationMode(hint.Descriptor!.Mode);
        return hint as T;
    }
}
