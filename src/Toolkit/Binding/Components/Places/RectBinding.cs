namespace Binding;

/// <summary>Tells the property its rectangle once, when it appears.</summary>
public class RectBinding : AreaBinding<RectProperty>
{
    protected override void OnWake()
    {
        base.OnWake();
        if (TypedProperty is { } property)
            property.Value = Area.Rect;
    }
}
