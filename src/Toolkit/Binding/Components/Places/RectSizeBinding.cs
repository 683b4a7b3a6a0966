namespace Binding;

/// <summary>Tells the property its authored size, and follows it from then on.</summary>
public class RectSizeBinding : AreaBinding<Vector2Property>
{
    bool _isBusy;

    protected override void OnWake()
    {
        _isBusy = true;
        base.OnWake();
        _isBusy = false;
        Publish();
    }

    // The layout of the first frame may have changed it.
    protected override void OnStart() => Publish();

    void Publish()
    {
        if (_isBusy || TypedProperty is not { } property)
            return;
        _isBusy = true;
        property.Value = Area.SizeDelta;
        _isBusy = false;
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (!_isBusy)
            Area.SizeDelta = TypedProperty!.Value;
    }
}
