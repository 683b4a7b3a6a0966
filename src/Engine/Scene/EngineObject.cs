using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// Anything that content can name and the engine can destroy: scene objects, components, assets.
/// A destroyed one stays reachable through old references but counts as absent: ask <see cref="Alive.IsAlive"/>.
/// </summary>
public abstract class EngineObject
{
    static int _lastId;

    /// <summary>A number that no other object has in this run of the program.</summary>
    public int Id { get; } = ++_lastId;

    public virtual string Name { get; set; } = "";

    public bool IsDestroyed { get; internal set; }

    /// <summary>Whether the object's last hooks run, or have run: nothing switches it on, moves it or ends it once more.</summary>
    internal bool IsEnding { get; set; }

    /// <summary>Whether the object is destroyed at the end of this frame.</summary>
    internal bool IsDoomed { get; set; }

    public override string ToString() => $"{(Name == "" ? "unnamed" : Name)} ({GetType().Name})";
}

public static class Alive
{
    /// <summary>Whether there is such an object and it has not been destroyed. Works on interfaces too.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? o) => o is { IsDestroyed: false };

    /// <summary>
    /// Like <see cref="IsAlive(EngineObject)"/>, for an object of any type. Those that are not of the engine always live.
    /// </summary>
    public static bool Check([NotNullWhen(true)] object? o) => o is EngineObject e ? !e.IsDestroyed : o != null;
}

/// <summary>Data that content defines once and many objects share: pictures, settings, databases.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>Runs when the asset has been read, or made by code and put to use.</summary>
    protected internal virtual void OnLoad() { }

    /// <summary>Runs before the asset is dropped.</summary>
    protected internal virtual void OnUnload() { }
}
