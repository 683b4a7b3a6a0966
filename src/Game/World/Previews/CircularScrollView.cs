using Engine;

namespace Game.World;

/// <summary>Shows items around a circle, which the player turns.</summary>
public abstract class CircularScrollView<TItem, TView> : AdvancedScrollView<TItem, TView> where TItem : class where TView : class
{
    const float LeastRadius = 0.00001f;

    /// <summary>The object in the middle of the circle. The items are below it.</summary>
    public RectTransform Center = null!;

    /// <summary>The radius of the circle on which the items stand.</summary>
    public float Radius = 1;

    /// <summary>Where on the circle the selected item stands, in degrees.</summary>
    public float ZeroOffset;

    /// <summary>How far it is from an item to the next, in degrees.</summary>
    public float SpacingAngle = 180;

    [Authored] bool _canWrapAround = true;
    readonly Dictionary<TItem, RectTransform> _itemContainers = [];

    /// <summary>The camera through which the circle is seen.</summary>
    protected Camera? EventCamera { get; set; }

    protected override bool CanWrapAround => _canWrapAround;

    protected override float GetDragDelta(PointerEvent e)
    {
        if (!Center.TryScreenToLocal(e.Position, EventCamera, out var at))
            return 0;
        if (!Center.TryScreenToLocal(e.Position - e.Delta, EventCamera, out var before))
            return 0;
        var radius = at.Length();
        if (radius <= LeastRadius)
            return 0;
        var tangent = new Vector2(at.Y, -at.X) / radius;
        var degrees = Vector2.Dot(tangent, at - before) * 360 / (2 * MathF.PI * radius);
        return degrees / SpacingAngle;
    }

    protected override void LayoutItems(float position)
    {
        var at = NormalizePosition(position);
        for (var i = 0; i < AsyncEntries.Count; i++)
        {
            var angle = Math.Clamp(ZeroOffset - GetOffset(at, i) * SpacingAngle, ZeroOffset - 180, ZeroOffset + 180);
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            var container = GetItemContainer(AsyncEntries[i].Item);
            container.AnchoredPosition = new Vector2(cos, sin) * Radius;
            container.LocalAngles = new(0, 0, angle - 90);
        }
    }

    protected RectTransform GetItemContainer(TItem item)
    {
        if (_itemContainers.TryGetValue(item, out var container))
            return container;
        var o = new SceneObject($"Item{_itemContainers.Count}Container", Center, typeof(RectTransform));
        o.Layer = Center.SceneObject.Layer;
        container = (RectTransform)o.Transform;
        container.SizeDelta = default;
        _itemContainers.Add(item, container);
        return container;
    }
}
