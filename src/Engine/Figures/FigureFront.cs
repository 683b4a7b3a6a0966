namespace Engine;

/// <summary>
/// Draws the limbs that an animation keeps apart, at the depth of its own object: the arm that a guest lays on the table,
/// while the table hides the rest. Stands below the <see cref="FigureRenderer"/>.
/// </summary>
public sealed class FigureFront : Drawable
{
    FigureRenderer? _body;

    public override Bounds Bounds
    {
        get
        {
            if (_body == null)
                return default;
            var bounds = _body.Bounds;
            return new(bounds.Center with { Z = Transform.Position.Z }, bounds.Size);
        }
    }

    protected internal override void OnEnable()
    {
        _body = GetInParents<FigureRenderer>();
        base.OnEnable();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        if (_body?.Figure is { } figure)
            figure.HasFront = false;
    }

    protected internal override void OnLateUpdate()
    {
        if (_body?.Figure is { } figure)
            figure.HasFront = true;
    }

    protected internal override void Draw(DrawContext context)
    {
        if (_body is not { IsActiveAndEnabled: true, Figure: { HasFront: true } figure })
            return;
        context.Shade(_body.Saturation, _body.Lightness);
        context.Transform(_body.Transform.World);
        figure.DrawFront(context, _body.Color);
    }
}
