/*
 * Copies an int, long or float property into the MaxValue of the slider on the same object at each
 * value update.
 */
using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Sets the greatest value of a slider.</summary>
[Requires(typeof(Slider))]
public class SliderMaxBinding : BaseBinding<IProperty>
{
    protected override void OnValueUpdated(bool instant)
    {
        var slider = Get<Slider>()!;
        // Any other kind of property writes the slider's present maximum back, so nothing changes.
        slider.MaxValue = Property switch
        {
            IntProperty number => number.Value,
            LongProperty number => number.Value,
            FloatProperty number => number.Value,
            _ => slider.MaxValue,
        };
    }
}
