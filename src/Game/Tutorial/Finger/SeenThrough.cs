using Engine;

namespace Game.Tutorial;

/// <summary>Lets the player see through a figure that stands before what he is asked to tap.</summary>
public sealed class SeenThrough : Behaviour
{
    const float Bearable = 0.25f;      // share of the thing that the figure may hide
    const float LeastOpacity = 0.35f;
    const float FadeSpeed = 4;         // opacity in a second of real time

    [Authored] FigureRenderer _figure = null!;

    protected override void OnUpdate()
    {
        var opacity = _figure.Color.A;
        var wanted = TutorialFinger.Instance?.Target is { } asked && Hides(asked) ? LeastOpacity : 1;
        if (opacity == wanted)
            return;
        var step = FadeSpeed * Time.UnscaledDelta;
        SetOpacity(Math.Clamp(wanted, opacity - step, opacity + step));
    }

    protected override void OnDisable() => SetOpacity(1);

    void SetOpacity(float opacity) => _figure.Color = _figure.Color.WithAlpha(opacity);

    /// <summary>True when the figure covers much of a thing in the room. Whatever is further back has more depth.</summary>
    bool Hides(Transform thing)
    {
        if (thing is RectTransform || thing.Position.Z <= Transform.Position.Z)
            return false;
        if (thing.SceneObject.GetInChildren<Collider>() is not { } shape)
            return false;
        var (center, reach) = _figure.Bounds;
        return shape.Bounds.CoveredBy(new(center.X - reach.X, center.Y - reach.Y, 2 * reach.X, 2 * reach.Y)) > Bearable;
    }
}
