using System.Globalization;
using System.Linq;

namespace SVCore;

/// <summary>What values an action can have.</summary>
public enum InputValueMode
{
    /// <summary>-1 to 1.</summary>
    Full = 0,

    /// <summary>0 to 1.</summary>
    Half = 1,

    /// <summary>0 or 1.</summary>
    Button = 2,

    /// <summary>As the devices say.</summary>
    RAW = 3,
}

/// <summary>An action of the player in this step: what its controls add up to, and which of them was used last.</summary>
public sealed class InputBind
{
    const float LeastPress = 0.01f;

    public InputActionType Action { get; init; }

    public InputValueMode ValueMode { get; set; } = InputValueMode.Button;

    public List<InputElement> Elements { get; } = [];

    /// <summary>The control that the player used last for this action. It answers what is pressed and held.</summary>
    public InputElement? ActiveElement { get; set; }

    /// <summary>Bends the value of axes.</summary>
    public Func<float, float>? ResponseCurve { get; set; }

    public float Value { get; private set; }

    public bool Pressed { get; private set; }

    public bool Released { get; private set; }

    public bool HasAction => Action != InputActionType.ErrorAction;

    public InputDeviceType ActiveDeviceType =>
        int.TryParse(ActiveElement?.Device?.TypeCode, NumberStyles.None, CultureInfo.InvariantCulture, out var type) ? (InputDeviceType)type : InputDeviceType.Unknown;

    public static InputBind[] CreateDefaultActions() => [.. Enum.GetValues<InputActionType>().Select(static action => new InputBind { Action = action })];

    public void Clear() => (Value, Pressed, Released) = (0, false, false);

    public void SetValue(float x)
    {
        Value = ValueMode switch
        {
            InputValueMode.Full => Math.Clamp(x, -1, 1),
            InputValueMode.Half => Math.Clamp(x, 0, 1),
            InputValueMode.Button => x < LeastPress ? 0 : 1,
            InputValueMode.RAW => x,
            _ => Value,
        };
    }

    public void SetPressed(bool pressed)
    {
        Pressed = pressed;
        if (pressed)
            Released = false;
    }

    public void SetReleased(bool released)
    {
        Released = released;
        if (released)
            Pressed = false;
    }

    /// <summary>Once a step, when the buttons are counted: the first control that the player has just used takes over.</summary>
    public void SelectActiveElement()
    {
        var used = false;
        for (var i = 0; i < Elements.Count && !used; i++)
        {
            used = Elements[i].HasChanged();
            if (used)
                ActiveElement = Elements[i];
        }
        if (!used && (ActiveElement == null || !Elements.Contains(ActiveElement)))
            return;
        if (ActiveElement is AxisInputElement axis)
            axis.ApplyTo(this);
    }

    /// <summary>Makes small moves smaller: 1 leaves them, 0 squares them.</summary>
    public static float ApplySensitivity(float x, float sensitivity) => x * sensitivity + Math.Abs(x) * x * (1 - sensitivity);

    /// <summary>As <see cref="ApplySensitivity"/>, and moves below the dead zone count as none.</summary>
    public static float ApplyDeadZone(float x, float sensitivity, float deadZone)
    {
        deadZone = Math.Min(deadZone, 0.99f);
        var size = Math.Abs(x);
        var rest = MathF.CopySign((Math.Max(size, deadZone) - deadZone) / (1 - deadZone), x);
        return rest * sensitivity + (1 - sensitivity) * size * rest;
    }
}
