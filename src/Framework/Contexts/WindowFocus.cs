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
        if (EventSystem.Current is not { } system)
            return;
        _before = system.Selected;
        if (system.ShowsFocus)
            system.SelectFirst(window.Transform);
        if (_before != null && system.Selected == _before && !_before.Transform.IsBelow(window.Transform))
            system.Select(null);
    }

    /// <summary>Called when the window begins to go: what is pressed now is no longer meant for it.</summary>
    public void Leave(BaseUIContext window)
    {
        if (EventSystem.Current is { Selected: { } selected } system && !selected.Transform.IsBelow(window.Transform))
            return;
        EventSystem.Current?.Select(_before is { IsDestroyed: false, IsActive: true } ? _before : null);
        _before = null;
    }
}
