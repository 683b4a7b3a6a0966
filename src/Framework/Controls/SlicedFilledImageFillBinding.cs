using Binding;
using Core.Bindings.Components;
using Engine;

namespace SVCore;

/// <summary>Fills the bar beside it by a number of the view model, from 0 to 1.</summary>
[Requires(typeof(SlicedFilledImage))]
public sealed class SlicedFilledImageFillBinding : BaseBinding<FloatProperty>
{
    SlicedFilledImage _image = null!;

    protected override void OnWake()
    {
        _image = Get<SlicedFilledImage>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _image.FillAmount = TypedProperty!.Value;
}
