using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Fills its image as far as the number says, 0 to 1.</summary>
[Requires(typeof(Image))]
public class ImageFillBinding : BaseBinding<FloatProperty>
{
    /// <summary>About the seconds of the game that a change takes.</summary>
    public float SmoothTime;

    Image _image = null!;
    SmoothValue _fill;

    protected override void OnWake()
    {
        _image = Get<Image>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        _fill.Target = TypedProperty!.Value;
        _fill.Snaps |= instant;
    }

    protected override void OnLateUpdate()
    {
        if (_fill.Advance(SmoothTime))
            _image.FillAmount = _fill.Current;
    }
}
