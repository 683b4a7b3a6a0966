using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>The greatest value of a slider.</summary>
[Requires(typeof(Slider))]
public class SliderMaxBinding : BaseBinding<IProperty>
{
    Slider _slider = null!;

    protected override void OnWake()
    {
        _slider = Get<Slider>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        switch (Property)
        {
            case IntProperty number:
                _slider.MaxValue = number.Value;
                break;
            case LongProperty number:
                _slider.MaxValue = number.Value;
                break;
            case FloatProperty number:
                _slider.MaxValue = number.Value;
                break;
        }
    }
}
