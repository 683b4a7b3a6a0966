namespace Engine;

/// <summary>Finds what is under a pointer.</summary>
public abstract class Raycaster : Behaviour
{
    static readonly List<Raycaster> _all = [];

    static Raycaster() => GameLoop.OnReset(_all.Clear);

    public static IReadOnlyList<Raycaster> All => _all;

    /// <summary>The camera through which its objects are seen; none for an overlay.</summary>
    public abstract Camera? Camera { get; }

    /// <summary>Adds what the pointer meets, nearest to the player first. Overrides may take hits away again.</summary>
    public abstract void Raycast(PointerEvent e, List<PointerHit> hits);

    protected internal override void OnEnable() => _all.Add(this);

    protected internal override void OnDisable() => _all.Remove(this);
}
