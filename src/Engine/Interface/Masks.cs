namespace Engine;

/// <summary>Cuts off a part of what lies below it in the tree.</summary>
[Requires(typeof(RectTransform))]
public abstract class MaskBase : Behaviour
{
    public RectTransform Area => (RectTransform)Transform;

    internal virtual bool ShowsGraphic => true;

    internal abstract void Begin(DrawContext context);

    internal abstract void End(DrawContext context);

    protected internal override void OnEnable() => Transform.MarkTreeChanged();

    protected internal override void OnDisable() => Transform.MarkTreeChanged();
}

/// <summary>Shows only what lies inside its rectangle: for lists and panels.</summary>
public sealed class RectMask : MaskBase
{
    [Authored] Padding _padding;

    /// <summary>How far inside the rectangle the cut lies.</summary>
    public Padding Padding { get => _padding; set => _padding = value; }

    internal override void Begin(DrawContext context)
    {
        context.Push();
        context.Transform(Transform.World);
        var area = Area.Rect;
        var size = area.Size - new Vector2(_padding.Horizontal, _padding.Vertical);
        context.Clip(new Rect(area.X + _padding.Left, area.Y + _padding.Bottom, size.X, size.Y));
    }

    internal override void End(DrawContext context) => context.Pop();
}

/// <summary>Shows only what lies on the picture beside it: for round portraits and bars. Costs more than a rectangle.</summary>
public sealed class Mask : MaskBase
{
    [Authored] bool _showsPicture = true;
    Matrix3x2 _space;

    internal override bool ShowsGraphic => _showsPicture;

    internal override void Begin(DrawContext context)
    {
        context.Push();
        context.Transform(Transform.World);
        _space = context.Matrix;
        context.BeginMask(Area.Rect);
    }

    internal override void End(DrawContext context)
    {
        (context.Matrix, context.Tint) = (_space, Color.White);
        var image = Get<Image>();
        context.EndMask(image?.DisplayedSprite, Area.Rect, image is { Type: ImageType.Sliced } ? image.UnitsPerPixel : 0);
        context.Pop();
    }
}
