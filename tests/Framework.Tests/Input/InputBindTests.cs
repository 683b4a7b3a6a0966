/*
 * Checks the arithmetic that turns raw control values into action values. Axis elements get a raw
 * number through Source and work it out in Tick, so each test sets the source first, ticks, and
 * then reads. InputBind is tested both with a value set directly and with elements to choose from.
 */
using SVCore;

namespace Framework.Tests.Input;

public class InputBindTests : FrameworkTest
{
    /// <summary>
    /// Full limits -3 to -1, Half limits it to 0, and RAW lets it through. Button gives 0 or 1, and
    /// 0.005 is too little to count.
    /// </summary>
    [Theory]
    [InlineData(InputValueMode.Button, 0.005f, 0)]
    [InlineData(InputValueMode.Button, 0.5f, 1)]
    [InlineData(InputValueMode.Full, -3, -1)]
    [InlineData(InputValueMode.Half, -3, 0)]
    [InlineData(InputValueMode.RAW, -3, -3)]
    public void An_action_has_the_values_of_its_mode(InputValueMode mode, float set, float value)
    {
        var bind = new InputBind { ValueMode = mode };
        bind.SetValue(set);
        Assert.Equal(value, bind.Value);
    }

    /// <summary>
    /// What is left outside the dead zone is stretched to the full range: (0.5 - 0.2) / (1 - 0.2) =
    /// 0.375. Full deflection stays -1 even when the dead zone is 1, where that division would be 0
    /// / 0.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 1, 0.2f, 0.375f)]
    [InlineData(0.1f, 1, 0.2f, 0)]
    [InlineData(-1, 1, 1, -1)]
    [InlineData(-0.5f, 0, 0, -0.25f)]
    public void A_dead_zone_swallows_small_moves(float x, float sensitivity, float deadZone, float expected) =>
        Assert.Equal(expected, InputBind.ApplyDeadZone(x, sensitivity, deadZone), 4);

    [Fact]
    public void Low_sensitivity_makes_small_moves_smaller() => Assert.Equal(-0.25f, InputBind.ApplySensitivity(-0.5f, 0));

    static AxisInputElement Axis(float min, float max, int deviceId = InputDevice.Gamepad, bool invert = false) =>
        new("Steering", min, max, invert, InputActionType.NavUp) { Device = new() { Id = deviceId }, Source = new() };

    [Fact]
    public void An_axis_is_pressed_and_released_by_clear_moves_only()
    {
        var axis = Axis(0, 1);
        var downs = new List<bool>();
        // 0.7 comes three times and means "held" only after 0.81, until 0.59 lets go. IsPressed is
        // true just in the tick that starts the hold.
        foreach (var value in (float[])[0.7f, 0.81f, 0.7f, 0.59f, 0.7f])
        {
            axis.Source!.Value = value;
            axis.Tick();
            downs.Add(axis.IsHeld);
            Assert.Equal(value == 0.81f, axis.IsPressed);
        }
        Assert.Equal([false, true, true, false, false], downs);
    }

    /// <summary>
    /// The range may run backwards: from 1 to -1, a raw -1 gives (-1 - 1) / (-1 - 1) = 1. An empty
    /// range gives 0, or 1 when inverted, and not NaN.
    /// </summary>
    [Theory]
    [InlineData(1, -1, false, 1, 0)]
    [InlineData(1, -1, false, -1, 1)]
    [InlineData(0, 1, true, 0.25f, 0.75f)]
    [InlineData(2, 2, false, 2, 0)]
    [InlineData(2, 2, true, 2, 1)]
    public void An_axis_is_measured_over_its_range(float min, float max, bool invert, float raw, float expected)
    {
        var axis = Axis(min, max, invert: invert);
        axis.Source!.Value = raw;
        axis.Tick();
        Assert.Equal(expected, axis.Value, 4);
    }

    [Fact]
    public void The_earlier_of_two_controls_that_are_used_together_answers()
    {
        var (first, second) = (Axis(0, 1), Axis(0, 1));
        var bind = new InputBind { ValueMode = InputValueMode.Half, Elements = { first, second } };
        first.Source!.Value = 0.5f;
        second.Source!.Value = 0.9f;
        first.Tick();
        second.Tick();

        bind.SelectActiveElement();
        Assert.Equal((first, 0.5f), (bind.ActiveElement, bind.Value));
        // No tick lies between the two calls, so the first choice itself changes what the next
        // call picks.
        bind.SelectActiveElement();
        Assert.Same(second, bind.ActiveElement);
    }
}
