/*
 * Translates SDL's input events into the engine's own DeviceEvent values and queues them through
 * DeviceEvents.Add, where they wait for the next Take. GameWindow passes in the events that it
 * does not handle itself, with the window's pixel density and the margins around the game. Mouse,
 * keys, text and buttons are translated from the event alone, while fingers and sticks also need
 * what earlier events left in the two collections, so one reader has to see the whole stream.
 * Controllers stay silent until StartControllers has run, which also connects rumble in the other
 * direction, from the game to the device.
 */
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Turns what the system reports about mouse, fingers, keys and controllers into <see cref="DeviceEvents"/>.</summary>
sealed unsafe class DeviceReader
{
    /// <summary>
    /// The last known position of each controller's sticks and triggers. An SDL axis event tells of
    /// one axis only, so the other half of a position has to come from here.
    /// </summary>
    readonly Dictionary<SDL_JoystickID, (Vector2 Left, Vector2 Right, Vector2 Triggers)> _sticks = [];
    /// <summary>
    /// A finger's place in this list is the Code that the game sees. A default entry is a free
    /// place; entries are never taken out, because that would renumber the fingers still down.
    /// </summary>
    readonly List<SDL_FingerID> _fingers = [];

    /// <summary>Makes controllers known. On some systems this takes a while, so do it while nothing has to move.</summary>
    public static void StartControllers()
    {
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        // Rumble reaches the motors through this delegate, so it needs no knowledge of SDL.
        Rumble.Motors = Tremble;
    }

    /// <summary>
    /// The controller number is the one that events carry as Code. Strength has to lie within 0 to
    /// 1 to fit the 16 bits of a motor: 0.5 becomes 32767. Both motors get the same strength, and
    /// 0.25 seconds become 250 milliseconds.
    /// </summary>
    static void Tremble(int controller, float strength, float seconds)
    {
        var motors = (ushort)(strength * ushort.MaxValue);
        var gamepad = SDL_GetGamepadFromID((SDL_JoystickID)controller);
        // SDL finds only gamepads that have been opened; for another number the request is
        // dropped.
        if (gamepad != null)
            SDL_RumbleGamepad(gamepad, motors, motors, (uint)(seconds * 1000));
    }

    /// <param name="margin">Pixels of the window left of the game, and above it.</param>
    public void Read(in SDL_Event e, float density, Vector2 margin)
    {
        // An SDL_Event is a union, so each case may read only the member that belongs to its type.
        // Types without a case are ignored.
        switch ((SDL_EventType)e.type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                // SDL gives the mouse in window units, but margins and Screen count pixels: at
                // density 2, x = 100 is pixel 200. Scaling has to come before ToScreen takes the
                // margin off.
                var mouse = new Vector2(e.motion.x, e.motion.y) * density;
                DeviceEvents.Add(new(DeviceEventKind.MouseMoved) { Position = ToScreen(mouse, margin) });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                // SDL counts left 1, middle 2, right 3, so right and middle change places here.
                // Further buttons just move down by one: SDL's 4 becomes Code 3.
                DeviceEvents.Add(new(e.button.down ? DeviceEventKind.MouseDown : DeviceEventKind.MouseUp)
                {
                    Position = ToScreen(new(e.button.x * density, e.button.y * density), margin),
                    Code = e.button.Button switch
                    {
                        SDLButton.SDL_BUTTON_LEFT => 0,
                        SDLButton.SDL_BUTTON_RIGHT => 1,
                        SDLButton.SDL_BUTTON_MIDDLE => 2,
                        _ => e.button.button - 1,
                    },
                });
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                DeviceEvents.Add(new(DeviceEventKind.MouseLeft));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // With a flipped wheel, SDL reports both directions reversed; the sign turns them
                // back, so that y is again positive away from the player.
                var sign = e.wheel.direction == SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
                DeviceEvents.Add(new(DeviceEventKind.Wheel) { Position = new Vector2(e.wheel.x, e.wheel.y) * sign });
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                Touch(e.tfinger, DeviceEventKind.TouchDown, margin);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                Touch(e.tfinger, DeviceEventKind.TouchMoved, margin);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                Touch(e.tfinger, DeviceEventKind.TouchUp, margin);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Touch(e.tfinger, DeviceEventKind.TouchCancelled, margin);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                var key = KeyOf(e.key.key);
                // Keys without a counterpart in Key add no event at all, so readers never meet
                // Key.None from here.
                if (key != Key.None)
                {
                    var turn = e.key.down ? DeviceEventKind.KeyDown : DeviceEventKind.KeyUp;
                    DeviceEvents.Add(new(turn) { Key = key, IsRepeat = e.key.repeat });
                }
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                DeviceEvents.Add(new(DeviceEventKind.TextTyped) { Text = e.text.GetText() });
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                // SDL sends buttons and axes only for an opened gamepad, and Tremble finds only
                // opened ones.
                SDL_OpenGamepad(e.gdevice.which);
                DeviceEvents.Add(new(DeviceEventKind.ControllerAdded) { Code = (int)e.gdevice.which });
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                _sticks.Remove(e.gdevice.which);
                DeviceEvents.Add(new(DeviceEventKind.ControllerRemoved) { Code = (int)e.gdevice.which });
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                var button = ButtonOf(e.gbutton.Button);
                // ButtonOf gives None for buttons that the engine does not know, and those are
                // dropped.
                if (button != ControllerButton.None)
                {
                    var turn = e.gbutton.down ? DeviceEventKind.ButtonDown : DeviceEventKind.ButtonUp;
                    DeviceEvents.Add(new(turn) { Button = button, Code = (int)e.gbutton.which });
                }
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                MoveStick(e.gaxis);
                break;
        }
    }

    /// <summary>
    /// Turns window pixels, counted down from the top left, into Screen positions, counted up from
    /// the lower left of the game. With a height of 720 and a margin of (10, 20), pixel (110, 20)
    /// becomes (100, 720), the top edge, and y = 740 becomes 0. Nothing is clamped: a point in the
    /// margin lies outside the screen's range.
    /// </summary>
    static Vector2 ToScreen(Vector2 pixel, Vector2 margin) => new(pixel.X - margin.X, Screen.Height + margin.Y - pixel.Y);

    void Touch(in SDL_TouchFingerEvent finger, DeviceEventKind kind, Vector2 margin)
    {
        // The system's numbers are long and arbitrary; ours are the lowest that are free.
        var index = _fingers.IndexOf(finger.fingerID);
        // A finger not seen before gets a place whatever its event is, be it a touch down or a
        // movement. If fingers 0 and 1 are down and 0 is lifted, the next one becomes 0 while 1
        // keeps its number.
        if (index < 0)
        {
            index = _fingers.IndexOf(default);
            if (index < 0)
            {
                index = _fingers.Count;
                _fingers.Add(default);
            }
            _fingers[index] = finger.fingerID;
        }
        // SDL gives fingers as fractions of the whole window, so no density is needed, but the
        // margins on both sides count. With a screen of 1280 by 720 and a margin of (0, 40), the
        // fraction 0.5, 0.5 is pixel (640, 400), which ToScreen makes (640, 360), the middle.
        var place = new Vector2(finger.x, finger.y) * (Screen.Size + margin * 2);
        DeviceEvents.Add(new(kind) { Code = index, Position = ToScreen(place, margin) });
        // Freed only after the event was added, so the release still carries the number of its
        // touch.
        if (kind is DeviceEventKind.TouchUp or DeviceEventKind.TouchCancelled)
            _fingers[index] = default;
    }

    void MoveStick(in SDL_GamepadAxisEvent axis)
    {
        // The raw range is -32768 to 32767, so the lowest value would come out just below -1
        // without the clamp. Triggers start at 0 and thus give 0 to 1.
        var value = Math.Clamp(axis.value / 32767f, -1, 1);
        // This is a copy of the tuple, all zeros for a controller that has not moved a stick yet.
        // The cases below change the copy, not the dictionary.
        var sticks = _sticks.GetValueOrDefault(axis.which);
        switch (axis.Axis)
        {
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX:
                sticks.Left.X = value;
                Tell(ControllerStick.Left, sticks.Left, axis);
                break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY:
                // SDL's y grows downwards; the engine's stick has y up.
                sticks.Left.Y = -value;
                Tell(ControllerStick.Left, sticks.Left, axis);
                break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX:
                sticks.Right.X = value;
                Tell(ControllerStick.Right, sticks.Right, axis);
                break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY:
                sticks.Right.Y = -value;
                Tell(ControllerStick.Right, sticks.Right, axis);
                break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER:
                sticks.Triggers.X = value;
                Tell(ControllerStick.Triggers, sticks.Triggers, axis);
                break;
            // The right trigger, the one axis not named above.
            default:
                sticks.Triggers.Y = value;
                Tell(ControllerStick.Triggers, sticks.Triggers, axis);
                break;
        }
        // Without writing the copy back, the next event of the other axis would report this one as
        // it was before: after x = 0.5, a move in y has to tell (0.5, y).
        _sticks[axis.which] = sticks;

        static void Tell(ControllerStick stick, Vector2 position, in SDL_GamepadAxisEvent axis) =>
            DeviceEvents.Add(new(DeviceEventKind.StickMoved) { Stick = stick, Position = position, Code = (int)axis.which });
    }

    /// <summary>
    /// Works only while ControllerButton keeps SDL's order with None put in front: SDL's south is 0
    /// and becomes 1, its invalid button is -1 and becomes None. Whatever SDL lists after the right
    /// of the directional pad has no counterpart.
    /// </summary>
    static ControllerButton ButtonOf(SDL_GamepadButton button) =>
        button <= SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT ? (ControllerButton)(button + 1) : ControllerButton.None;

    /// <summary>
    /// Goes by the key's meaning in the player's keyboard layout, not by its place on the board.
    /// The four ranges count on letters, digits, function keys and Keypad1 to Keypad9 standing in
    /// unbroken order in Key as well: C is 2 after A on both sides. Keypad 0 has its own line
    /// because SDL puts it after keypad 9.
    /// </summary>
    static Key KeyOf(SDL_Keycode code) => code switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(code - SDL_Keycode.SDLK_A),
        >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.D0 + (int)(code - SDL_Keycode.SDLK_0),
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Key.F1 + (int)(code - SDL_Keycode.SDLK_F1),
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => Key.Keypad1 + (int)(code - SDL_Keycode.SDLK_KP_1),
        SDL_Keycode.SDLK_KP_0 => Key.Keypad0,
        SDL_Keycode.SDLK_KP_ENTER => Key.KeypadEnter,
        SDL_Keycode.SDLK_KP_PLUS => Key.KeypadPlus,
        SDL_Keycode.SDLK_KP_MINUS => Key.KeypadMinus,
        SDL_Keycode.SDLK_KP_MULTIPLY => Key.KeypadMultiply,
        SDL_Keycode.SDLK_KP_DIVIDE => Key.KeypadDivide,
        SDL_Keycode.SDLK_KP_PERIOD => Key.KeypadPeriod,
        SDL_Keycode.SDLK_RETURN => Key.Enter,
        SDL_Keycode.SDLK_ESCAPE => Key.Escape,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_INSERT => Key.Insert,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_MINUS => Key.Minus,
        SDL_Keycode.SDLK_PLUS => Key.Plus,
        SDL_Keycode.SDLK_EQUALS => Key.Equals,
        SDL_Keycode.SDLK_COMMA => Key.Comma,
        SDL_Keycode.SDLK_PERIOD => Key.Period,
        SDL_Keycode.SDLK_SLASH => Key.Slash,
        SDL_Keycode.SDLK_BACKSLASH => Key.Backslash,
        SDL_Keycode.SDLK_SEMICOLON => Key.Semicolon,
        SDL_Keycode.SDLK_APOSTROPHE => Key.Quote,
        SDL_Keycode.SDLK_GRAVE => Key.Backquote,
        SDL_Keycode.SDLK_LEFTBRACKET => Key.LeftBracket,
        SDL_Keycode.SDLK_RIGHTBRACKET => Key.RightBracket,
        SDL_Keycode.SDLK_LSHIFT => Key.LeftShift,
        SDL_Keycode.SDLK_RSHIFT => Key.RightShift,
        SDL_Keycode.SDLK_LCTRL => Key.LeftControl,
        SDL_Keycode.SDLK_RCTRL => Key.RightControl,
        SDL_Keycode.SDLK_LALT => Key.LeftAlt,
        SDL_Keycode.SDLK_RALT => Key.RightAlt,
        SDL_Keycode.SDLK_LGUI => Key.LeftMeta,
        SDL_Keycode.SDLK_RGUI => Key.RightMeta,
        SDL_Keycode.SDLK_CAPSLOCK => Key.CapsLock,
        SDL_Keycode.SDLK_PRINTSCREEN => Key.PrintScreen,
        SDL_Keycode.SDLK_PAUSE => Key.Pause,
        SDL_Keycode.SDLK_APPLICATION => Key.Menu,
        SDL_Keycode.SDLK_AC_BACK => Key.Back,
        _ => Key.None,
    };
}
