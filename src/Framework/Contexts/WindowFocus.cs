using Engine;

namespace SVCore;

/// <summary>
/// Keeps the keys where the player looks: a window that opens takes them over, and when it closes the control that had
/// them before gets them back.
/// </summary>
sealed class WindowFocus
{
    SceneObject? _before;

    public void Enter(BaseUIContext window)
    {
        if (EventSystem.Current is not { } system) return;
        _before = system.Selected;
        if (_before != null && !_before.Transform.IsBelow(window.Transform)) system.Select(null);
    }

    public void Leave()
    {
        if (_before is { IsDestroyed: false, IsActive: true } && EventSystem.Current is { } system) system.Select(_before);
        _before = null;
    }
}
