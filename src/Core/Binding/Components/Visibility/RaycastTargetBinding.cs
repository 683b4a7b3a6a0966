using Engine;

namespace Binding;

/// <summary>Lets the pointer touch its object, or reach what lies behind it.</summary>
public class RaycastTargetBinding : BoolBinding
{
    Graphic? _graphic;
    CanvasGroup? _group;

    protected override void OnWake()
    {
        _graphic = Get<Graphic>();
        _group = Get<CanvasGroup>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (_graphic != null)
            _graphic.RaycastTarget = BoolValue;
        if (_group != null)
            _group.BlocksRaycasts = BoolValue;
    }
}
