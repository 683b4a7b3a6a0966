using Engine;

namespace Binding;

/// <summary>Lets the control and the group on its object be used, or locks them.</summary>
public class InteractableBinding : BoolBinding
{
    protected override void OnValueUpdated(bool instant)
    {
        Get<Selectable>()?.Interactable = BoolValue;
        Get<CanvasGroup>()?.Interactable = BoolValue;
    }
}
