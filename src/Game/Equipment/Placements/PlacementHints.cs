using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>Shows hints of its own kind, which can be made before the first one is to be seen.</summary>
interface IHintSource
{
    void PrepareHints();
}

/// <summary>The kinds of hints that placements bring. All that have the same template share their hints.</summary>
public static class PlacementHints
{
    static readonly Dictionary<FloatingHint, (FloatingHintManager Manager, object Hints)> _kinds = [];

    static FloatingHintManager? _manager;

    static PlacementHints() => GameLoop.OnReset(static () =>
    {
        _kinds.Clear();
        _manager = null;
    });

    /// <summary>That of the game. A room that is shown without the game can bring its own.</summary>
    public static FloatingHintManager? Manager
    {
        get => _manager.IsAlive() ? _manager : CoreHub.Core.IsAlive() ? CoreHub.FloatingHintManager : null;
        set => _manager = value;
    }

    /// <summary>None without a template or somebody who shows hints.</summary>
    /// <param name="count">How many are made at once; more come when they are needed.</param>
    public static Hints<T>? Of<T>(T? template, int count) where T : FloatingHint
    {
        if (template == null || Manager is not { } manager)
            return null;
        if (_kinds.TryGetValue(template, out var known) && known.Manager == manager)
            return (Hints<T>)known.Hints;
        var hints = manager.Register(new FloatingHintDescriptor<T>
        {
            Template = template, PoolCount = count, PoolReleaseCount = 0, Mode = FloatingAnimateModes.Custom, NewAllocationsAllowed = true,
        });
        _kinds[template] = (manager, hints);
        return hints;
    }

    /// <summary>Lets a hint pop up over a point and stay there.</summary>
    /// <param name="seconds">0 until somebody releases it.</param>
    public static T? HangOver<T>(this Hints<T>? hints, Transform point, float animatorSpeed = 1, float seconds = 0) where T : FloatingHint
    {
        if (hints?.SpawnBackgrounded(seconds) is not { } hint)
            return null;
        hint.LaunchAnimator(animatorSpeed).LockTransform(point);
        return hint;
    }
}
