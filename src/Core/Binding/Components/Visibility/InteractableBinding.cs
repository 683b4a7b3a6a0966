using Engine;

namespace Binding;

/// <summary>Lets the control and the group on its object be used, or locks them.</summary>
public class InteractableBinding : BoolBinding
{
    Selectable? _control;
    CanvasGroup? _group;

    protected override void OnWake()
    {
        _control = Get<Selectable>();
        _group = Get<CanvasGroup>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (_control != null)
            _control.Interactable = BoolValue;
        if (_group != null)
            _group.Interactable = BoolValue;
    }
}
