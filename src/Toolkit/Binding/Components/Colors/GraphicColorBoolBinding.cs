using Engine;

namespace Binding;

public enum ColorApplyMode
{
    Set = 0,

    /// <summary>The graphic keeps the colour that it has from others, and is tinted.</summary>
    MultiplyOrigin = 1,
}

/// <summary>Gives its graphic one of two colours.</summary>
public class GraphicColorBoolBinding : BoolBinding
{
    public Color ColorOnTrue = Color.White;
    public Color ColorOnFalse = Color.White;
    public ColorApplyMode Mode;

    Graphic? _graphic;
    Color _originColor, _lastAppliedColor;

    protected override void OnWake()
    {
        _graphic = Get<Graphic>();
        base.OnWake();
    }

    public override void Bind(bool withTarget)
    {
        // Somebody else has coloured it since, or nobody has yet.
        if (_graphic != null && _graphic.Color != _lastAppliedColor)
            _originColor = _graphic.Color;
        base.Bind(withTarget);
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (_graphic == null)
            return;
        var color = BoolValue ? ColorOnTrue : ColorOnFalse;
        _lastAppliedColor = Mode == ColorApplyMode.MultiplyOrigin ? color * _originColor : color;
        _graphic.Color = _lastAppliedColor;
    }
}
