using Engine;

namespace SVCore;

/// <summary>What a button looks like at the moment.</summary>
public enum ButtonVisualState
{
    Normal = 0,
    Highlighted = 1,
    Pressed = 2,
    Selected = 3,
    Disabled = 4,
}

/// <summary>A component beside a button that shows the button's state in its own way.</summary>
public interface IButtonStateListener
{
    void OnButtonStateChanged(ButtonVisualState state, bool instant);
}

/// <summary>A button that can rest after each click, so that nobody clicks twice by accident.</summary>
public class AdvancedButton : Button
{
    /// <summary>Seconds of real time for which the button rests after a click.</summary>
    [Authored] public float Cooldown;

    IActionHolder? _cooldownHandle;

    protected IButtonStateListener[] StateListeners { get; private set; } = [];

    protected override void OnWake()
    {
        StateListeners = [.. SceneObject.GetAll<IButtonStateListener>()];
        base.OnWake();
        Clicked.Add(StartCooldown);
    }

    protected override void OnDisable()
    {
        if (_cooldownHandle != null && TimeController.HasInstance)
        {
            TimeController.Instance.RemoveCallback(_cooldownHandle);
            EndCooldown();
        }
        base.OnDisable();
    }

    protected override void DoStateTransition(SelectableState state, bool instant)
    {
        base.DoStateTransition(state, instant);
        foreach (var listener in StateListeners)
            listener.OnButtonStateChanged((ButtonVisualState)state, instant);
    }

    void StartCooldown()
    {
        if (Cooldown <= 0)
            return;
        Interactable = false;
        _cooldownHandle = TimeController.Instance.AddCallback(Cooldown, EndCooldown, realtime: true);
    }

    void EndCooldown()
    {
        _cooldownHandle = null;
        Interactable = true;
    }
}
