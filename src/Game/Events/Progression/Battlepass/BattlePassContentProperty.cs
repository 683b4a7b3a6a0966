using Binding;

namespace Game.Events;

/// <summary>The size of the season menu's scrolled list of steps. The list measures itself, also when it is asked to.</summary>
public sealed class BattlePassContentProperty : Vector2Property
{
    public Action? OnNeedForceRecalculate { get; set; }

    public void Recalculate() => OnNeedForceRecalculate?.Invoke();
}
