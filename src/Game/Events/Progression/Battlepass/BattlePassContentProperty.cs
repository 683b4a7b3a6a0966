using Binding;

namespace Game.Events;

/// <summary>How large the scrolled content is. The view knows it, and can be asked to measure it anew.</summary>
public sealed class BattlePassContentProperty : Vector2Property
{
    public Action? OnNeedForceRecalculate { get; set; }

    public void Recalculate() => OnNeedForceRecalculate?.Invoke();
}
