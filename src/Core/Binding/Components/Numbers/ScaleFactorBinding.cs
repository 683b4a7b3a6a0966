using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Makes its rectangle larger by a part of itself: 0.2 is a fifth more.</summary>
public class ScaleFactorBinding : BaseBinding
{
    /// <summary>About the seconds of the game that a change takes.</summary>
    public float SmoothTime = 1;

    SmoothValue _factor;

    protected override void OnValueUpdated(bool instant)
    {
        switch (Property)
        {
            case FloatProperty number:
                _factor.Target = number.Value;
                break;
            case FluidDoubleProperty number:
                _factor.Target = (float)number.Value.Value;
                if (number.Value.ResetValue)
                    _factor.Current = 0;
                _factor.Snaps |= number.Value.IsInstant;
                break;
        }
    }

    protected override void OnUpdate()
    {
        if (_factor.Advance(SmoothTime))
            Transform.LocalScale = new Vector3(1 + _factor.Current, 1 + _factor.Current, 1);
    }
}
