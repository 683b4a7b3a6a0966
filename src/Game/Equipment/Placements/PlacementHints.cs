using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>The kinds of hints that placements bring. All that have the same template share their hints.</summary>
public static class PlacementHints
{
    static readonly Dictionary<FloatingHint, (FloatingHintManager Manager, object Hints)> _kinds = [];

    static PlacementHints() => GameLoop.OnReset(_kinds.Clear);

    /// <summary>None without a template, and in a room that is shown without the game.</summary>
    /// <param name="count">How many are made at once; more come when they are needed.</param>
    public static Hints<T>? Of<T>(T? template, int count) where T : FloatingHint
    {
        if (template == null || !CoreHub.Core.IsAlive() || CoreHub.FloatingHintManager is not { IsDestroyed: false } manager)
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
