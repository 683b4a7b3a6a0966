namespace Engine;

/// <summary>
/// What mouse, fingers, keys and controllers do in this frame. A press and a release within one frame are both seen.
/// Scripted players and tests take the same way as a hand: <see cref="DeviceEvents"/>.
/// </summary>
public static class Input
{
    [Flags]
    enum Press : byte { None = 0, Held = 1, Down = 2, Up = 4 }

    const int MouseButtons = 3;

    static readonly Press[] _keys = new Press[Enum.GetValues<Key>().Length];
    static readonly Press[] _buttons = new Press[Enum.GetValues<ControllerButton>().Length];
    static readonly Press[] _mouse = new Press[MouseButtons];
    static readonly Vector2[] _sticks = new Vector2[Enum.GetValues<ControllerStick>().Length];
    static readonly List<Touch> _touches = [];
    static readonly List<int> _fingers = [];   // the device's number of each touch
    static readonly List<PointerChange> _changes = [];
    static readonly List<DeviceEvent> _typing = [];
    static Vector2 _mouseBefore;
    static int _lastTouch, _mouseTouch = -1;
    static double _lastPress = double.NegativeInfinity;

    static Input() => GameLoop.OnReset(Reset);

    /// <summary>The place of the mouse in pixels from the lower left corner.</summary>
    public static Vector2 MousePosition { get; private set; }

    /// <summary>The way of the mouse since the last frame.</summary>
    public static Vector2 MouseDelta { get; private set; }

    /// <summary>Steps of the wheel in this frame: y away from the player.</summary>
    public static Vector2 Wheel { get; private set; }

    public static bool HasMouse { get; set; } = true;

    public static bool HasKeyboard { get; set; } = true;

    /// <summary>Whether a finger has touched the screen, or the mouse has played one.</summary>
    public static bool HasTouchscreen { get; private set; }

    /// <summary>Whether the left mouse button also makes a touch.</summary>
    public static bool MouseMakesTouches { get; set; }

    public static int ControllerCount { get; private set; }

    /// <summary>
    /// Whether the controller that the player was holding has been unplugged, or its battery is empty. True for one frame.
    /// </summary>
    public static bool WasControllerLost { get; private set; }

    /// <summary>All fingers of this frame, those that have just left included.</summary>
    public static IReadOnlyList<Touch> Touches => _touches;

    /// <summary>The first finger on the screen.</summary>
    public static Touch PrimaryTouch => _touches.Count > 0 ? _touches[0] : default;

    /// <summary>
    /// How often the left mouse button or a finger has gone down, and up, since the start. Who waits for a click compares
    /// these: several can lie within one frame. A <see cref="WasConfirmed">yes</see> by key counts as both.
    /// </summary>
    public static int PressCount { get; private set; }

    /// <inheritdoc cref="PressCount"/>
    public static int ReleaseCount { get; private set; }

    /// <summary>Seconds between the last press, also that of Escape, and the one before, wherever they were.</summary>
    internal static double PauseBeforePress { get; private set; } = double.PositiveInfinity;

    public static bool IsHeld(Key key) => Has(_keys, (int)key, Press.Held);

    /// <summary>Whether the key went down in this frame.</summary>
    public static bool WasPressed(Key key) => Has(_keys, (int)key, Press.Down);

    public static bool WasReleased(Key key) => Has(_keys, (int)key, Press.Up);

    public static bool IsHeld(PointerButton button) => Has(_mouse, (int)button, Press.Held);

    public static bool WasPressed(PointerButton button) => Has(_mouse, (int)button, Press.Down);

    public static bool WasReleased(PointerButton button) => Has(_mouse, (int)button, Press.Up);

    public static bool IsHeld(ControllerButton button) => Has(_buttons, (int)button, Press.Held);

    public static bool WasPressed(ControllerButton button) => Has(_buttons, (int)button, Press.Down);

    /// <summary>Whether the player has said yes with a key or a controller.</summary>
    public static bool WasConfirmed =>
        WasPressed(Key.Enter) || WasPressed(Key.KeypadEnter) || WasPressed(Key.Space) || WasPressed(ControllerButton.South);

    /// <summary>Whether the player has said no, or wants to go back.</summary>
    public static bool WasCancelled => WasPressed(Key.Escape) || WasPressed(ControllerButton.East);

    /// <summary>Where a stick of the controller stands: from -1 to 1 each way; triggers from 0 to 1.</summary>
    public static Vector2 Stick(ControllerStick stick) => _sticks[(int)stick];

    /// <summary>Whether Control is held, but not with Alt: many keyboards write letters and signs with the two together.</summary>
    public static bool IsControlHeld => !IsHeld(Key.LeftAlt) && !IsHeld(Key.RightAlt)
        && (IsHeld(Key.LeftControl) || IsHeld(Key.RightControl) || IsHeld(Key.LeftMeta) || IsHeld(Key.RightMeta));

    public static bool IsShiftHeld => IsHeld(Key.LeftShift) || IsHeld(Key.RightShift);

    /// <summary>Reads "W", "Space", "7" or "LeftArrow", in any case.</summary>
    public static bool TryParseKey(string name, out Key key)
    {
        name = name.Trim();
        if (name.Length == 1 && char.IsAsciiDigit(name[0]))
            name = "D" + name;
        else if (name.EndsWith("Arrow", StringComparison.OrdinalIgnoreCase))
            name = name[..^5];
        else if (name.StartsWith("Digit", StringComparison.OrdinalIgnoreCase))
            name = "D" + name[5..];
        return Enum.TryParse(name, true, out key) && key != Key.None && Enum.IsDefined(key) && !char.IsDigit(name[0]);
    }

    /// <summary>All that mouse and fingers did in this frame, in its order and where it happened.</summary>
    public static IReadOnlyList<PointerChange> PointerChanges => _changes;

    /// <summary>Keys, with their repeats, and typed texts, in their order: for fields that are written into.</summary>
    internal static IReadOnlyList<DeviceEvent> Typing => _typing;

    /// <summary>Begins a frame with what the devices did since the last one.</summary>
    internal static void Update()
    {
        Forget(_keys);
        Forget(_buttons);
        Forget(_mouse);
        _changes.Clear();
        _typing.Clear();
        Wheel = default;
        WasControllerLost = false;
        AgeTouches();
        var before = PressCount;
        var happened = DeviceEvents.Take();
        for (var i = 0; i < happened.Count; i++)
            Handle(happened[i]);
        if (WasConfirmed)
            (PressCount, ReleaseCount) = (PressCount + 1, ReleaseCount + 1);
        if (PressCount != before || WasCancelled)
            MeasurePause();
        MouseDelta = MousePosition - _mouseBefore;
        _mouseBefore = MousePosition;
    }

    static void MeasurePause()
    {
        PauseBeforePress = Time.UnscaledNow - _lastPress;
        _lastPress = Time.UnscaledNow;
    }

    static void Handle(in DeviceEvent e)
    {
        WasControllerLost |= e.Kind == DeviceEventKind.ControllerRemoved && Rumble.IsHeld(e.Code);
        Rumble.Note(e);
        switch (e.Kind)
        {
            case DeviceEventKind.MouseMoved:
                MoveMouse(e.Position);
                break;
            case DeviceEventKind.MouseDown when e.Code is >= 0 and < MouseButtons:
                MoveMouse(e.Position);
                if (Has(_mouse, e.Code, Press.Held))
                    break;
                _mouse[e.Code] |= Press.Held | Press.Down;
                _changes.Add(new(PointerChangeKind.Down, MouseId(e.Code), MousePosition));
                if (e.Code == 0)
                    PressCount++;
                if (e.Code == 0 && MouseMakesTouches)
                    _mouseTouch = BeginTouch(-1, MousePosition);
                break;
            case DeviceEventKind.MouseUp when e.Code is >= 0 and < MouseButtons:
                MoveMouse(e.Position);
                if (!Has(_mouse, e.Code, Press.Held))
                    break;
                _mouse[e.Code] = _mouse[e.Code] & ~Press.Held | Press.Up;
                _changes.Add(new(PointerChangeKind.Up, MouseId(e.Code), MousePosition));
                if (e.Code == 0)
                    ReleaseCount++;
                if (e.Code == 0 && _mouseTouch >= 0)
                    EndTouch(-1, MousePosition, TouchPhase.Ended);
                break;
            case DeviceEventKind.MouseLeft:
                _changes.Add(new(PointerChangeKind.Move, PointerEvent.MouseLeft, new(-1e6f)));
                break;
            case DeviceEventKind.Wheel:
                Wheel += e.Position;
                _changes.Add(new(PointerChangeKind.Wheel, PointerEvent.MouseLeft, MousePosition, e.Position));
                break;
            case DeviceEventKind.TouchDown:
                PressCount++;
                _changes.Add(new(PointerChangeKind.Down, BeginTouch(e.Code, e.Position), e.Position));
                break;
            case DeviceEventKind.TouchMoved:
                MoveTouch(e.Code, e.Position);
                break;
            case DeviceEventKind.TouchUp:
                if (EndTouch(e.Code, e.Position, TouchPhase.Ended) is { } ended)
                    _changes.Add(new(PointerChangeKind.Up, ended, e.Position));
                break;
            case DeviceEventKind.TouchCancelled:
                if (EndTouch(e.Code, e.Position, TouchPhase.Canceled) is { } cancelled)
                    _changes.Add(new(PointerChangeKind.Cancel, cancelled, e.Position));
                break;
            case DeviceEventKind.KeyDown:
                _typing.Add(e);
                if (!Has(_keys, (int)e.Key, Press.Held))
                    _keys[(int)e.Key] |= Press.Held | Press.Down;
                break;
            case DeviceEventKind.KeyUp:
                if (Has(_keys, (int)e.Key, Press.Held))
                    _keys[(int)e.Key] = _keys[(int)e.Key] & ~Press.Held | Press.Up;
                break;
            case DeviceEventKind.TextTyped:
                _typing.Add(e);
                break;
            case DeviceEventKind.ButtonDown:
                if (!Has(_buttons, (int)e.Button, Press.Held))
                    _buttons[(int)e.Button] |= Press.Held | Press.Down;
                break;
            case DeviceEventKind.ButtonUp:
                if (Has(_buttons, (int)e.Button, Press.Held))
                    _buttons[(int)e.Button] = _buttons[(int)e.Button] & ~Press.Held | Press.Up;
                break;
            case DeviceEventKind.StickMoved:
                _sticks[(int)e.Stick] = e.Position;
                break;
            case DeviceEventKind.ControllerAdded:
                ControllerCount++;
                break;
            case DeviceEventKind.ControllerRemoved:
                ControllerCount = Math.Max(0, ControllerCount - 1);
                Array.Clear(_buttons);
                Array.Clear(_sticks);
                break;
            case DeviceEventKind.FocusLost:
                CancelPresses();
                break;
        }
    }

    /// <summary>Ends all presses of mouse and fingers, without clicks.</summary>
    static void CancelPresses()
    {
        for (var button = 0; button < MouseButtons; button++)
        {
            if (!Has(_mouse, button, Press.Held))
                continue;
            _mouse[button] = _mouse[button] & ~Press.Held | Press.Up;
            _changes.Add(new(PointerChangeKind.Cancel, MouseId(button), MousePosition));
            if (button == 0)
                ReleaseCount++;
        }
        for (var i = 0; i < _touches.Count; i++)
        {
            var (finger, place) = (_fingers[i], _touches[i].Position);
            if (EndTouch(finger, place, TouchPhase.Canceled) is { } cancelled && finger >= 0)   // the mouse, which plays a finger, is done
                _changes.Add(new(PointerChangeKind.Cancel, cancelled, place));
        }
    }

    static int MouseId(int button) => -1 - button;

    static void MoveMouse(Vector2 position)
    {
        if (position == MousePosition)
            return;
        MousePosition = position;
        _changes.Add(new(PointerChangeKind.Move, PointerEvent.MouseLeft, position));
        for (var button = 1; button < MouseButtons; button++)
            if (Has(_mouse, button, Press.Held))
                _changes.Add(new(PointerChangeKind.Move, MouseId(button), position));
        if (_mouseTouch >= 0)
            MoveTouch(-1, position);
    }

    static int BeginTouch(int finger, Vector2 position)
    {
        HasTouchscreen = true;
        _touches.Add(new(++_lastTouch, position, TouchPhase.Began) { Pressure = 1 });
        _fingers.Add(finger);
        return _lastTouch;
    }

    static void MoveTouch(int finger, Vector2 position)
    {
        var i = FindTouch(finger);
        if (i < 0 || _touches[i].Position == position)
            return;
        var touch = _touches[i];
        _touches[i] = touch with
        {
            Position = position,
            Delta = touch.Delta + position - touch.Position,
            Phase = touch.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
        };
        if (finger >= 0)
            _changes.Add(new(PointerChangeKind.Move, touch.Id, position));
    }

    static int? EndTouch(int finger, Vector2 position, TouchPhase phase)
    {
        var i = FindTouch(finger);
        if (i < 0)
            return null;
        if (finger < 0)
            _mouseTouch = -1;
        else
            ReleaseCount++;
        _touches[i] = _touches[i] with { Position = position, Phase = phase };
        return _touches[i].Id;
    }

    static int FindTouch(int finger)
    {
        for (var i = 0; i < _touches.Count; i++)
            if (_fingers[i] == finger && _touches[i].IsDown)
                return i;
        return -1;
    }

    static void AgeTouches()
    {
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].IsDown)
                _touches[i] = _touches[i] with { Phase = TouchPhase.Stationary, Delta = default };
            else
            {
                _touches.RemoveAt(i);
                _fingers.RemoveAt(i);
            }
        }
    }

    static bool Has(Press[] all, int index, Press press) => (all[index] & press) != 0;

    static void Forget(Press[] all)
    {
        for (var i = 0; i < all.Length; i++)
            all[i] &= Press.Held;
    }

    static void Reset()
    {
        Array.Clear(_keys);
        Array.Clear(_buttons);
        Array.Clear(_mouse);
        Array.Clear(_sticks);
        _touches.Clear();
        _fingers.Clear();
        _changes.Clear();
        _typing.Clear();
        MousePosition = default;
        MouseDelta = default;
        Wheel = default;
        _mouseBefore = default;
        HasMouse = true;
        HasKeyboard = true;
        HasTouchscreen = false;
        MouseMakesTouches = false;
        ControllerCount = 0;
        WasControllerLost = false;
        _lastTouch = 0;
        _mouseTouch = -1;
        PressCount = 0;
        ReleaseCount = 0;
        _lastPress = double.NegativeInfinity;
        PauseBeforePress = double.PositiveInfinity;
    }
}
