using Engine;

namespace Game.Equipment;

/// <summary>What placements share of their looks.</summary>
public static class PlacementTweens
{
    const float CounterGap = 0.09f;   // world units below the object

    /// <summary>Where a counter hangs below a point.</summary>
    public static Vector3 CounterPoint(Vector3 position) => position - new Vector3(0, CounterGap, 0);

    public static Vector3 CounterPoint(Renderer renderer)
    {
        var bounds = renderer.Bounds;
        return bounds.Center - new Vector3(0, bounds.Extents.Y + CounterGap, 0);
    }

    /// <summary>Lets an object give way to a finger for a moment.</summary>
    public static Sequence PlayClickBounce(Transform transform, float strength = 1)
    {
        Tween.Kill(transform, complete: true);
        var rest = transform.LocalScale;
        var bounce = new Sequence()
            .Append(transform.ScaleTo(rest * (1 - 0.05f * strength), 0.05f))
            .Append(transform.ScaleTo(rest, 0.25f).SetEase(Ease.OutBack));
        bounce.SetTarget(transform);
        return bounce;
    }
}
