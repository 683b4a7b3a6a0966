using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>What the player does, as actions; and the lock that keeps him from doing anything for a while.</summary>
[UpdateOrder(-150)]
public sealed class InputManager : Behaviour
{
    static ManagedBooleanValue Lock => ManagedBooleanGroups.Get("Input");

    public bool InputEnabled => !Lock.IsTrue;

    /// <summary>Locks all input until the owner lets go.</summary>
    public IDisposable Disable(object? owner, float seconds = 0)
    {
        Lock.SetTrue(owner, flushRefCounter: true);
        return System.Reactive.Disposables.Disposable.Create(() => Enable(owner));
    }

    public void Enable(object? owner) => Lock.SetFalse(owner, ignoreRefCounter: true);

    public bool IsInputLocked() => !InputEnabled;

    public bool IsActionPressed(InputActionType action) => action == InputActionType.NavBack
        && (Input.WasPressed(Key.Escape) || Input.WasPressed(ControllerButton.East));

    public bool IsActionHold(InputActionType action) => false;

    protected override void OnUpdate() => HotkeyManager.Update();
}
