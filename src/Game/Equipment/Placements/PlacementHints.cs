using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>Something that shows hints of its own kind. They can be made before the first one is to be seen.</summary>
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

    /// <summary>Shows all hints; usually the manager of the game. A room that is shown without the game can bring another.</summary>
    public static FloatingHintManager? Manager
    {
        get
        {
            if (_manager.IsAlive())
                return _manager;
            return CoreHub.IsGameRunning ? CoreHub.FloatingHintManager : null;
        }
        set => _manager = value;
    }

    /// <summary>Finds the hints of a template. There are none without a template or a manager.</summary>
    /// <param name="count">How many hints are made at once; more come when they are needed.</param>
    public static Hints<T>? Of<T>(T? template, int count) where T : FloatingHint
    {
        if (template == null || Manager is not { } manager)
            return null;
        if (_kinds.TryGetValue(template, out var known) && known.Manager == manager)
            return (Hints<T>)known.Hints;
        var hints = manager.Register(new FloatingHintDescriptor<T>
        {
            Template = template,
            PoolCount = count,
            PoolReleaseCount = 0,
            Mode = FloatingAnimateModes.Custom,
            NewAllocationsAllowed = true,
        });
        _kinds[template] = (manager, hints);
        return hints;
    }

    /// <summary>Lets a hint pop up over a point and stay there.</summary>
    /// <param name="seconds">How long the hint stays; 0 until somebody releases it.</param>
    public static T? HangOver<T>(this Hints<T>? hints, Transform point, float animatorSpeed = 1, float seconds = 0) where T : FloatingHint
    {
        if (hints?.SpawnBackgrounded(seconds) is not { } hint)
            return null;
        hint.LaunchAnimator(animatorSpeed).LockTransform(point);
        return hint;
    }
}
