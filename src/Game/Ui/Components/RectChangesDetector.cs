using Engine;

namespace Game.Ui;

/// <summary>Tells others when its rectangle gets another size, and when it is switched on or off.</summary>
public sealed class RectChangesDetector : Behaviour
{
    public event Action? OnResize;

    public event Action<bool>? OnActiveStateChange;

    protected override void OnEnable() => OnActiveStateChange?.Invoke(true);

    protected override void OnDisable() => OnActiveStateChange?.Invoke(false);

    protected override void OnRectChanged() => OnResize?.Invoke();
}
