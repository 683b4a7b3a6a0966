using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>A component whose movements can be cut short.</summary>
public interface ISkippableBinding
{
    void Skip();
}

/// <summary>Lets a slider follow its number, and writes back what the player chooses.</summary>
[Requires(typeof(Slider))]
public class SliderBinding : BaseBinding, ISkippableBinding
{
    /// <summary>About the seconds of the game that a change takes.</summary>
    public float SmoothTime;

    /// <summary>Whether the player's choice is written into the property.</summary>
    [Authored] bool _enableInverseHandler = true;

    [Authored] bool _forceUpdateIsInstant = false;

    /// <summary>The value of the slider when the number is 0.</summary>
    [Authored] float _startOffset = 0;

    Slider _slider = null!;
    SmoothValue _value;
    bool _selfChanging;

    public float CurrentValueWithOffset => _startOffset + _value.Current;

    protected override void OnWake()
    {
        _slider = Get<Slider>()!;
        base.OnWake();
        _slider.Value = CurrentValueWithOffset;
        _slider.Changed.Add(OnSliderChanged);
    }

    protected override void OnDestroy()
    {
        _slider.Changed.Remove(OnSliderChanged);
        base.OnDestroy();
    }

    protected override void OnValueUpdated(bool instant) => _value.Aim(Property);

    protected override void OnForceUpdate()
    {
        if (Property == null)
            return;
        _value.Snaps |= _forceUpdateIsInstant;
        base.OnForceUpdate();
    }

    public void Skip() => _value.Snaps = true;

    protected override void OnLateUpdate()
    {
        if (!_value.Advance(SmoothTime))
            return;
        _selfChanging = true;
        _slider.Value = CurrentValueWithOffset;
        _selfChanging = false;
    }

    void OnSliderChanged(float value)
    {
        if (_selfChanging || !_enableInverseHandler)
            return;
        _value.Target = _value.Current = value - _startOffset;
        if (Property is FloatProperty number)
            number.Value = _value.Current;
        else if (Property is FluidDoubleProperty fluid)
            fluid.SetValueInstant(_value.Current);
    }
}
