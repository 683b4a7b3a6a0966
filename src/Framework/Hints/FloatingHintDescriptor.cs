using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>A kind of hints: what they look like, where they are drawn, and how many there can be at once.</summary>
[Authored]
public sealed class FloatingHintDescriptor
{
    /// <summary>The name by which this kind is asked for.</summary>
    public string KeyType = "";

    /// <summary>The place of the hints among everything else on the canvas.</summary>
    public int SortingOrder = (int)SortingOrders.HUD;

    /// <summary>How many hints are made in advance.</summary>
    public int PoolCount = 10;

    /// <summary>How many spare hints there are, so that the oldest one can fade out while a new one takes its place.</summary>
    public int PoolReleaseCount = 4;

    public FloatingHint? Template;

    public FloatingAnimateModes Mode;

    /// <summary>True makes more hints when all are in use. Otherwise the oldest one has to go.</summary>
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

/// <summary>A kind of hints that code brings along. The manager finds a name for it.</summary>
public sealed class FloatingHintDescriptor<T> where T : FloatingHint
{
    public int SortingOrder = (int)SortingOrders.HUD;
    public int PoolCount = 10;
    public int PoolReleaseCount = 4;
    public T? Template;
    public FloatingAnimateModes Mode;
    public bool NewAllocationsAllowed;
}
