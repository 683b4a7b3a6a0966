using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows a number with one decimal. Only the first change after it has appeared is counted; all others land at once.</summary>
public class FluidFloatBinding : BaseBinding<FloatProperty>
{
    /// <summary>Seconds that the counting takes.</summary>
    public float LerpTime = 1;

    /// <summary>The format of numbers that land at once; while counting they are shown plainly.</summary>
    public string FormatString = "";

    CounterText _text;
    float _start, _shown, _target;
    double _startTime;
    bool _countsNext;

    protected override void OnWake()
    {
        FormatString = FormatString.Trim();
        _text = new CounterText(this);
        base.OnWake();
        _countsNext = true;
    }

    protected override void OnValueUpdated(bool instant)
    {
        float value = TypedProperty?.Value ?? 0;
        _startTime = Time.UnscaledNow;
        if (_countsNext && !IsForcedUpdate)
        {
            _countsNext = false;
            _start = _shown = _target;
            _target = value;
            return;
        }
        _start = _shown = _target = value;
        _text.Show(FormatString == "" ? value.ToString("0.0") : string.Format(FormatString, value));
        _text.EndGlow();
    }

    protected override void OnUpdate()
    {
        if (_shown == _target)
            return;
        float phase = CounterText.Phase(_startTime, LerpTime);
        _shown = phase >= 1 ? _target : _start + (_target - _start) * MathF.Sqrt(phase);
        _text.Show(_shown.ToString("0.0"));
        _text.Glow(phase);
    }
}
