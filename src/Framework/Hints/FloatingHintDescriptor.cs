using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>A kind of hints: what they look like, where they are drawn, and how many there can be at once.</summary>
[Authored]
public sealed class FloatingHintDescriptor
{
    /// <summary>The name by which this kind is asked for.</summary>
    public string KeyType = "";

    /// <summary>Their place among everything else on the canvas.</summary>
    public int SortingOrder = (int)SortingOrders.HUD;

    /// <summary>Hints that are made at once.</summary>
    public int PoolCount = 10;

    /// <summary>Spare ones, so that the oldest can go in peace when all others are in use.</summary>
    public int PoolReleaseCount = 4;

    public FloatingHint? Template;

    public FloatingAnimateModes Mode;

    /// <summary>More hints are made when all are in use; otherwise the oldest has to go.</summary>
    public bool NewAllocationsAllowed;

    public static FloatingHintDescriptor SpawnFrom<T>(FloatingHintDescriptor<T> typed, string key) where T : FloatingHint => new()
    {
        KeyType = key,
        SortingOrder = typed.SortingOrder,
        PoolCount = typed.PoolCount,
        PoolReleaseCount = typed.PoolReleaseCount,
        Template = typed.Template,
        Mode = typed.Mode,
        NewAllocationsAllowed = typed.NewAllocationsAllowed,
    };
}

/// <summary>The same for code that brings a kind of its own; the manager finds a name for it.</summary>
public sealed class FloatingHintDescriptor<T> where T : FloatingHint
{
    public int SortingOrder = (int)SortingOrders.HUD;
    public int PoolCount = 10;
    public int PoolReleaseCount = 4;
    public T? Template;
    public FloatingAnimateModes Mode;
    public bool NewAllocationsAllowed;
}
