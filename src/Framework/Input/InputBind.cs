using System.Globalization;
using System.Linq;

namespace SVCore;

/// <summary>The values that an action can have.</summary>
public enum InputValueMode
{
    /// <summary>From -1 to 1.</summary>
    Full = 0,

    /// <summary>From 0 to 1.</summary>
    Half = 1,

    /// <summary>0 or 1.</summary>
    Button = 2,

    /// <summary>The values of the devices.</summary>
    RAW = 3,
}

/// <summary>An action of the player in this step: the sum of its controls, and the one of them that was used last.</summary>
public sealed class InputBind
{
    const float LeastPress = 0.01f;

    public InputActionType Action { get; init; }

    public InputValueMode ValueMode { get; set; } = InputValueMode.Button;

    public List<InputElement> Elements { get; } = [];

    /// <summary>The control that the player has used last for this action. It tells what is pressed and held.</summary>
    public InputElement? ActiveElement { get; set; }

    /// <summary>Changes the value of axes, for example to make small moves smaller.</summary>
    public Func<float, float>? ResponseCurve { get; set; }

    public float Value { get; private set; }

    public bool Pressed { get; private set; }

    public bool Released { get; private set; }

    public bool HasAction => Action != InputActionType.ErrorAction;

    public InputDeviceType ActiveDeviceType
    {
        get
        {
            var code = ActiveElement?.Device?.TypeCode;
            var isKnown = int.TryParse(code, NumberStyles.None, CultureInfo.InvariantCulture, out var type);
            return isKnown ? (InputDeviceType)type : InputDeviceType.Unknown;
        }
    }

    public static InputBind[] CreateDefaultActions() =>
        [.. Enum.GetValues<InputActionType>().Select(static action => new InputBind { Action = action })];

    public void Clear()
    {
        Value = 0;
        Pressed = false;
        Released = false;
    }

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

    /// <summary>
    /// Makes the first control active that the player has just used. Called once a step, after the buttons were added up.
    /// </summary>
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

    /// <summary>Makes small moves smaller. A sensitivity of 1 leaves them as they are, 0 squares them.</summary>
    public static float ApplySensitivity(float x, float sensitivity) => x * sensitivity + Math.Abs(x) * x * (1 - sensitivity);

    /// <summary>Makes small moves smaller like <see cref="ApplySensitivity"/>, and ignores those within the dead zone.</summary>
    public static float ApplyDeadZone(float x, float sensitivity, float deadZone)
    {
        deadZone = Math.Min(deadZone, 0.99f);
        var size = Math.Abs(x);
        var rest = MathF.CopySign((Math.Max(size, deadZone) - deadZone) / (1 - deadZone), x);
        return rest * sensitivity + (1 - sensitivity) * size * rest;
    }
}
