/*
 * Shows a bound number as text and counts from the number on screen to each new one.
 * OnValueUpdated reads the target and restarts the clock; OnUpdate then moves _shown until it
 * equals _target, while the outline glow fades. _landsNext makes one update skip the counting and
 * is used up by it.
 */
using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>Counts to any number, in the time and way that its property asks for.</summary>
public class AdvancedFluidBinding : BaseBinding
{
    /// <summary>Seconds that the counting takes, unless the property has its own.</summary>
    public float LerpTime = 2;

    public string FormatString = "";

    /// <summary>Whether numbers are shortened, such as 1.5M.</summary>
    public bool IsNumberLiteral;

    CounterText _text;
    double _start, _shown, _target, _startTime;
    float _seconds;
    bool _landsNext, _hasValue;

    protected override void OnWake()
    {
        _text = new CounterText(this);
        FormatString = FormatString.Trim();
        base.OnWake();
        // If no value came while the base woke, the first later one lands instead of counting up
        // from 0.
        _landsNext = !_hasValue;
    }

    protected override void OnValueUpdated(bool instant)
    {
        _hasValue = true;
        _seconds = LerpTime;
        // Must come after _seconds is reset and before _landsNext is tested, because Read can
        // change both.
        _target = Read();
        if (_landsNext || IsForcedUpdate)
        {
            _landsNext = false;
            _shown = _target;
        }
        _start = _shown;
        _startTime = Time.UnscaledNow;
        _text.EndGlow();
        _text.Show(Format(_shown));
    }

    double Read()
    {
        switch (Property)
        {
            case IntProperty number:
                return number.Value;
            case FloatProperty number:
                return number.Value;
            case LongProperty number:
                return number.Value;
            case FluidDoubleProperty number:
                _landsNext |= number.Value.IsInstant;
                return number.Value.Value;
            case FluidLongProperty number:
                _landsNext |= number.Value.IsInstant;
                if (number.Value.LerpTime != 0)
                    _seconds = number.Value.LerpTime;
                return number.Value.Value;
            default:
                return 0;
        }
    }

    protected override void OnUpdate()
    {
        if (_shown == _target)
            return;
        float phase = CounterText.Phase(_startTime, _seconds);
        // The square root makes the count fast at first: from 0 to 100, a quarter of the time
        // already shows 50. Steps are rounded, but the end is the exact target.
        _shown = phase >= 1 ? _target : Math.Round(_start + Math.Sqrt(phase) * (_target - _start));
        _text.Glow(phase);
        _text.Show(Format(_shown));
    }

    protected override void OnForceUpdate()
    {
        base.OnForceUpdate();
        // Set after the base call, so that an update made inside it cannot use the flag up.
        _landsNext = Property is IntProperty or LongProperty or FluidLongProperty;
    }

    string Format(double number)
    {
        if (!IsNumberLiteral)
            return FormatString == "" ? number.ToString() : string.Format(FormatString, number);
        string literal = StringTools.FormatNumberLiterals(number);
        return FormatString == "" ? literal : string.Format(FormatString, literal);
    }
}
