namespace Engine;

/// <summary>
/// Lets the pointer touch the graphics of its canvas and of those below, but for what another caster further down covers.
/// </summary>
[Requires(typeof(Canvas))]
public class InterfaceRaycaster : Raycaster
{
    Canvas? _canvas;

    public Canvas Canvas => _canvas ??= Get<Canvas>()!;

    public override Camera? Camera => Canvas.ViewCamera;

    public override void Raycast(PointerEvent e, List<PointerHit> hits)
    {
        if (!IsActiveAndEnabled || !Canvas.IsActiveAndEnabled)
            return;
        var first = hits.Count;
        var all = Engine.Canvas.All;
        for (var i = 0; i < all.Count; i++)
            if (all[i].IsSheet && all[i].Transform.IsBelow(Canvas.Sheet.Transform))
                all[i].Raycast(this, e, hits);
        PointerHits.Sort(hits, first);
    }
}

static class PointerHits
{
    /// <summary>Sorts hits so that what is drawn last comes first: by insertion, for they are few and mostly in order.</summary>
    public static void Sort(List<PointerHit> hits, int first)
    {
        for (var i = first + 1; i < hits.Count; i++)
        {
            var hit = hits[i];
            var at = i;
            while (at > first && hits[at - 1].Order < hit.Order)
            {
                hits[at] = hits[at - 1];
                at--;
            }
            hits[at] = hit;
        }
    }
}
