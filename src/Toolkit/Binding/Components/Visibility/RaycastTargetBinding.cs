using Engine;

namespace Binding;

/// <summary>Lets the pointer touch its object, or reach what lies behind it.</summary>
public class RaycastTargetBinding : BoolBinding
{
    protected override void OnValueUpdated(bool instant)
    {
        Get<Graphic>()?.RaycastTarget = BoolValue;
        Get<CanvasGroup>()?.BlocksRaycasts = BoolValue;
    }
}
