using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// Shows a whole number that counts to its new value, fast at first. It counts up from 0 when it appears; the change after
/// that is shown at once, and every later one counts again.
/// </summary>
public class FluidIntBinding : BaseBinding<IntProperty>
{
    /// <summary>Seconds that the counting takes.</summary>
    public float LerpTime = 2;

    CounterText _text;
    int _start, _shown, _target;
    double _startTime;
    bool _landsNext;

    protected override void OnWake()
    {
        _text = new CounterText(this);
        base.OnWake();
        _landsNext = true;
    }

    protected override void OnValueUpdated(bool instant)
    {
        _target = TypedProperty?.Value ?? 0;
        if (_landsNext || IsForcedUpdate)
        {
            _landsNext = false;
            _shown = _target;
            _text.EndGlow();
        }
        _start = _shown;
        _startTime = Time.UnscaledNow;
        Show();
    }

    protected override void OnUpdate()
    {
        if (_shown == _target)
            return;
        float phase = CounterText.Phase(_startTime, LerpTime);
        _shown = phase >= 1 ? _target : (int)Math.Round(_start + ((double)_target - _start) * Math.Sqrt(phase));
        _text.Glow(phase);
        Show();
    }

    void Show() => _text.Show(Property!.GetFormattedString(StringTools.IntToString(_shown)));
}
