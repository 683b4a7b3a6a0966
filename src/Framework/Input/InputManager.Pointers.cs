using System.Threading;
using Engine;

namespace SVCore;

// Direct questions about keys, fingers and the mouse, which are also answered while the input is locked.
public sealed partial class InputManager
{
    /// <summary>True while a finger is on the screen, or the left mouse button is down.</summary>
    public bool IsMousePressed =>
        (Input.HasTouchscreen && Input.PrimaryTouch.IsDown) || (Input.HasMouse && Input.IsHeld(PointerButton.Left));

    public bool GetKey(Key key) => Input.HasKeyboard && Input.IsHeld(key);

    public bool GetKeyDown(Key key) => Input.HasKeyboard && Input.WasPressed(key);

    public bool GetKeyUp(Key key) => Input.HasKeyboard && Input.WasReleased(key);

    /// <summary>How many fingers touch the screen. A pressed mouse counts as one.</summary>
    public int GetTouchCount()
    {
        var count = !Input.MouseMakesTouches && Input.HasMouse && Input.IsHeld(PointerButton.Left) ? 1 : 0;
        for (var i = 0; i < Input.Touches.Count; i++)
            if (Input.Touches[i].IsDown)
                count++;
        return count;
    }

    /// <summary>True when the interface, and not the world, is under this pointer.</summary>
    public bool IsPointerOverUI(int pointerId = PointerEvent.MouseLeft)
    {
        foreach (var system in EventSystems)
            if (system.IsAlive() && system.IsPointerOverInterface(pointerId))
                return true;
        return false;
    }

    /// <summary>True when a press of this frame went to the interface, wherever the pointer is by now.</summary>
    public bool IsPressOverUI(int pointerId, Vector2 position)
    {
        foreach (var system in EventSystems)
            if (system.IsAlive() && system.IsPressOverInterface(pointerId, position))
                return true;
        return false;
    }

    // The following methods count presses and releases, because both can happen within one frame. Earlier ones never count.

    public Task WaitForMouseDownAsync(CancellationToken token = default)
    {
        var before = Input.PressCount;
        return Wait.Until(() => IsMousePressed || Input.PressCount != before, token);
    }

    public Task WaitForMouseUpAsync(CancellationToken token = default)
    {
        var before = Input.ReleaseCount;
        return Wait.Until(() => !IsMousePressed || Input.ReleaseCount != before, token);
    }

    /// <summary>Waits until the player has pressed and let go.</summary>
    public Task WaitForClickAsync(CancellationToken token = default)
    {
        var before = Input.ReleaseCount;
        return Wait.Until(() =>
        {
            if (UrgentMessages.IsOpen)
                before = Input.ReleaseCount;   // clicks on the message do not count
            return Input.ReleaseCount != before;
        }, token);
    }

    public async Task WaitForKeyClickAsync(Key key, CancellationToken token = default)
    {
        await Wait.NextFrame(token);
        await Wait.Until(() => GetKeyDown(key), token);
        await Wait.Until(() => GetKeyUp(key), token);
    }

    /// <summary>Waits until another finger touches the screen than those that are on it now.</summary>
    public Task WaitForNextTouchAsync(CancellationToken token = default)
    {
        var before = Input.PressCount;
        return Wait.Until(() => Input.PressCount != before, token);
    }
}
