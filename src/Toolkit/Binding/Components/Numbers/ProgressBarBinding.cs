using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows a bar that fills its authored width as far as its number says, 0 to 1.</summary>
public class ProgressBarBinding : BaseBinding<FloatProperty>
{
    /// <summary>Seconds of the game that the bar takes to move to a new value.</summary>
    public float SmoothTime;

    /// <summary>Whether the bar moves to its first value from nothing; otherwise from the full width.</summary>
    public bool StartsEmpty;

    RectTransform _area = null!;
    float _left, _right, _width, _progress;
    Tween? _tween;

    protected override void OnWake()
    {
        _area = (RectTransform)Transform;
        _left = _area.AnchorMin.X;
        _right = _area.AnchorMax.X;
        _width = _area.SizeDelta.X;
        Show(StartsEmpty ? 0 : 1);
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        _tween?.Kill();
        float value = TypedProperty!.Value;
        if (SmoothTime <= 0 || IsForcedUpdate)
            Show(value);
        else
            _tween = Tween.Float(() => _progress, Show, value, SmoothTime).SetTarget(this);
    }

    void Show(float progress)
    {
        _progress = progress = Math.Clamp(progress, 0, 1);
        _area.AnchorMin = _area.AnchorMin with { X = _left };
        _area.AnchorMax = _area.AnchorMax with { X = _left + (_right - _left) * progress };
        _area.SizeDelta = _area.SizeDelta with { X = _width };
    }

    protected override void OnDestroy()
    {
        _tween?.Kill();
        base.OnDestroy();
    }
}
