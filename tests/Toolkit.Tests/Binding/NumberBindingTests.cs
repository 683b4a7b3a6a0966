/*
 * Checks how numbers reach the screen as rolling counters, bars, filled pictures, scales and
 * sliders. A test binds a number, moves time on with GameLoop.Play or Tick, and reads the
 * component between the steps, so the time played decides which value is expected. BindText adds
 * the Text and keeps it in _text, which Shown reads, so Shown can be used only after BindText.
 * Setting Time.Scale to 0 tells views that count on regardless from those that stop with the game.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class NumberBindingTests : BindingTest
{
    Text _text = null!;

    string Shown => _text.Content;

    T BindText<T>(IProperty property, Action<T>? setUp = null) where T : global::Core.Bindings.Components.BaseBinding
    {
        // Added before Bind, so the binding finds a Text to write to when it starts.
        _text = Place.Add<Text>();
        return Bind(property, setUp);
    }

    [Fact]
    public void A_counter_rolls_up_when_it_appears_lands_once_and_then_rolls_again()
    {
        // The game stands still for the whole test, yet the counter has to roll.
        Time.Scale = 0;
        var coins = new IntProperty(100);
        BindText<FluidIntBinding>(coins);
        Assert.Equal("0", Shown);
        GameLoop.Play(0.5);
        Assert.InRange(int.Parse(Shown), 48, 52);   // a quarter of the time, half of the way
        // Together with the 0.5 before, 2.1 seconds have been played, just more than the roll
        // takes.
        GameLoop.Play(1.6);
        Assert.Equal("100", Shown);

        // The first change after the opening roll lands at once; only the next one rolls, which is
        // why 300 still shows 200 right after the write.
        coins.Value = 200;
        Assert.Equal("200", Shown);
        coins.Value = 300;
        Assert.Equal("200", Shown);
        GameLoop.Play(2.1);
        Assert.Equal("300", Shown);
    }

    [Fact]
    public void Great_numbers_are_reached_exactly()
    {
        // A float cannot hold this number; the nearest one is 123456792. The roll therefore has to
        // end on the property's own value and not on a blended float. The spaces removed below are
        // group separators.
        BindText<FluidIntBinding>(new IntProperty(123_456_789));
        GameLoop.Play(2.1);
        Assert.Equal("123456789", Shown.Replace(" ", ""));
    }

    [Fact]
    public void The_glow_of_a_counter_fades_while_it_counts()
    {
        // The glow's alpha runs against the roll: half of LerpTime leaves about 0.5, and after 1.1
        // seconds it is gone.
        var glow = Place.Add<OutlineEffect>();
        BindText<FluidIntBinding>(new IntProperty(100), b => b.LerpTime = 1);
        GameLoop.Play(0.5);
        Assert.Equal(0.5f, glow.Color.A, 0.05f);
        GameLoop.Play(0.6);
        Assert.Equal(0, glow.Color.A, 0.02f);
    }

    [Fact]
    public void A_number_with_a_decimal_rolls_only_after_it_has_appeared()
    {
        var weight = new FloatProperty(12.5f);
        // The outer spaces of the format are trimmed from what is shown.
        BindText<FluidFloatBinding>(weight, b => b.FormatString = " {0:0.00} kg ");
        Assert.Equal("12.50 kg", Shown);
        weight.Value = 20;
        Assert.Equal("12.50 kg", Shown);
        GameLoop.Play(1.1);
        // The roll ends in a text with one decimal and without the "kg" format. The next write
        // lands at once and uses the format again.
        Assert.Equal("20.0", Shown);
        weight.Value = 30;
        Assert.Equal("30.00 kg", Shown);
    }

    [Fact]
    public void A_number_can_say_how_it_is_reached()
    {
        var prize = new FluidLongProperty();
        BindText<AdvancedFluidBinding>(prize);
        // The property carries the duration itself, so 0.55 seconds are just enough.
        // SetValueInstant below needs no frame at all.
        prize.SetValue(100, 0.5f);
        GameLoop.Play(0.55);
        Assert.Equal("100", Shown);
        prize.SetValueInstant(500);
        Assert.Equal("500", Shown);
    }

    [Fact]
    public void A_rolling_number_ends_on_its_value_and_rests()
    {
        BindText<AdvancedFluidBinding>(new FloatProperty(2.5f), b => b.LerpTime = 0.5f);
        GameLoop.Play(0.6);
        Assert.Equal("2.5", Shown);
        string text = Shown;
        GameLoop.Play(0.1);
        // Compares references, not characters. It holds only if the binding stops writing new
        // strings once the roll has ended.
        Assert.Same(text, Shown);
    }

    [Fact]
    public void Large_numbers_are_shown_short()
    {
        // The number is shortened first and then put into the format, so 1,500,000 becomes "1.5M"
        // and then "+1.5M".
        BindText<AdvancedFluidBinding>(new IntProperty(1_500_000), b => (b.LerpTime, b.IsNumberLiteral, b.FormatString) = (0, true, "+{0}"));
        GameLoop.Tick(Frame);
        Assert.Equal("+1.5M", Shown);
    }

    [Fact]
    public void After_new_data_a_counter_shows_its_number_at_once()
    {
        BindText<AdvancedFluidBinding>(new IntProperty(100), b => b.LerpTime = 0.1f);
        GameLoop.Play(0.2);
        // Holds the same 100 as the old property, so the change of source alone gives nothing to
        // roll. The write of 700 then has to land without a frame, which also shows that the
        // binding now listens to the new property.
        var other = new IntProperty(100);
        Target.Value = other;
        Target.ForceUpdateProperties();
        other.Value = 700;
        Assert.Equal("700", Shown);
    }

    [Fact]
    public void A_bar_fills_its_authored_width()
    {
        var area = (RectTransform)Place.Transform;
        (area.AnchorMin, area.AnchorMax, area.SizeDelta) = (new(0.2f, 0), new(0.6f, 1), new(-4, -6));
        var loaded = new FloatProperty(0.5f);
        // The authored anchors run from 0.2 to 0.6, a width of 0.4, so 0.5 puts the right edge at
        // 0.2 + 0.5 x 0.4 = 0.4. Only AnchorMax.X may move.
        Bind<ProgressBarBinding>(loaded);
        Assert.Equal((0.2f, 0f, 1f, new Vector2(-4, -6)), (area.AnchorMin.X, area.AnchorMin.Y, area.AnchorMax.Y, area.SizeDelta));
        Assert.Equal(0.4f, area.AnchorMax.X, 1e-6f);
        loaded.Value = 1;
        Assert.Equal(0.6f, area.AnchorMax.X, 1e-6f);
    }

    [Theory]
    [InlineData(false, 1, 0.3f)]
    [InlineData(true, 0, 0.3f)]
    public void A_smooth_bar_comes_to_its_first_value_from_one_end(bool startsEmpty, float first, float last)
    {
        var area = (RectTransform)Place.Transform;
        (area.AnchorMin, area.AnchorMax) = (Vector2.Zero, Vector2.One);
        // StartsEmpty chooses the end from which the bar comes: 0 if set, otherwise 1. Playing 0.6
        // seconds outlasts the smooth time of 0.5.
        Bind<ProgressBarBinding>(new FloatProperty(last), b => (b.SmoothTime, b.StartsEmpty) = (0.5f, startsEmpty));
        Assert.Equal(first, area.AnchorMax.X);
        GameLoop.Play(0.6);
        Assert.Equal(last, area.AnchorMax.X, 1e-6f);
    }

    [Fact]
    public void A_smooth_bar_moves_with_the_game()
    {
        var area = (RectTransform)Place.Transform;
        (area.AnchorMin, area.AnchorMax) = (Vector2.Zero, Vector2.One);
        var loaded = new FloatProperty(1);
        Bind<ProgressBarBinding>(loaded, b => b.SmoothTime = 0.5f);
        // Lets the opening movement finish, so that what follows measures only the way from 1 to
        // 0.
        GameLoop.Play(0.6);
        loaded.Value = 0;
        // Unlike the rolling counter, the bar keeps to game time: a second at scale 0 does not
        // move it. Afterwards 0.25 of 0.5 seconds is midway, and 0.55 is past the end, where it
        // has to be exactly 0.
        Time.Scale = 0;
        GameLoop.Play(1);
        Assert.Equal(1, area.AnchorMax.X, 1e-3f);
        Time.Scale = 1;
        GameLoop.Play(0.25);
        Assert.InRange(area.AnchorMax.X, 0.1f, 0.9f);
        GameLoop.Play(0.3);
        Assert.Equal(0, area.AnchorMax.X);
    }

    [Fact]
    public void A_filled_picture_lands_or_follows()
    {
        var loaded = new FloatProperty(0.25f);
        Bind<ImageFillBinding>(loaded, b => b.SmoothTime = 0.3f);
        var image = Place.Get<Image>()!;
        loaded.Value = 0;   // before anybody has seen it
        GameLoop.Tick(Frame);
        Assert.Equal(0, image.FillAmount);
        // The true asks for landing, so one frame is enough. The plain write of 1 below may cover
        // only a part of the way in its first frame.
        loaded.SetValue(0.25f, true);
        GameLoop.Tick(Frame);
        Assert.Equal(0.25f, image.FillAmount);

        loaded.Value = 1;
        GameLoop.Tick(Frame);
        Assert.InRange(image.FillAmount, 0.2501f, 0.5f);
        float before = image.FillAmount;
        Time.Scale = 0;
        GameLoop.Play(1);
        Assert.Equal(before, image.FillAmount);
        Time.Scale = 1;
        GameLoop.Play(2);
        Assert.Equal(1, image.FillAmount, 1e-3f);
    }

    [Fact]
    public void A_pulse_can_start_anew()
    {
        var pulse = new FluidDoubleProperty();
        Bind<ScaleFactorBinding>(pulse, b => b.SmoothTime = 0.1f);
        pulse.SetValueInstant(0.5);
        GameLoop.Tick(Frame);
        // The factor is added to 1, so 0.5 gives 1.5 on X and Y while Z keeps its 1.
        Assert.Equal(new Vector3(1.5f, 1.5f, 1), Place.Transform.LocalScale);
        // The number is the same as before, yet the pulse starts again: after one frame the scale
        // is back near 1 instead of resting at 1.5.
        pulse.SetValueAndReset(0.5);
        GameLoop.Tick(Frame);
        Assert.InRange(Place.Transform.LocalScale.X, 1, 1.2f);
    }

    [Fact]
    public void A_slider_shows_the_number_and_writes_what_is_chosen()
    {
        var volume = new FloatProperty(0.5f);
        var slider = Place.Add<Slider>();
        // The offset is added on the way to the slider and taken off on the way back: 0.5 shows as
        // 0.6, and a chosen 0.8 is stored as 0.7. The property must not pick up the offset just by
        // being shown.
        Bind<SliderBinding>(volume, b => Author(b, "startOffset", 0.1f));
        GameLoop.Tick(Frame);
        Assert.Equal(0.6f, slider.Value, 1e-4f);
        Assert.Equal(0.5f, volume.Value);
        slider.Value = 0.8f;
        Assert.Equal(0.7f, volume.Value, 1e-6f);
        GameLoop.Tick(Frame);
        Assert.Equal(0.8f, slider.Value);
    }

    [Fact]
    public void A_slider_is_right_from_its_first_picture_on_while_the_game_stands_still()
    {
        Time.Scale = 0;
        var slider = Place.Add<Slider>();
        // Binds in the middle of a frame, from another object's update, while game time stands
        // still. The slider has to be right by the end of that same frame. A single Tick keeps
        // Bind from running twice.
        new SceneObject("Button").Add<UpdateCall>().Do = () => Bind<SliderBinding>(new FloatProperty(0.5f));
        GameLoop.Tick(Frame);
        Assert.Equal(0.5f, slider.Value);
    }

    sealed class UpdateCall : Behaviour
    {
        /// <summary>
        /// Starts as an empty action because the component exists before the test can assign its
        /// own.
        /// </summary>
        public Action Do = () => { };

        protected override void OnUpdate() => Do();
    }

    [Fact]
    public void The_end_of_a_slider_is_a_number_too()
    {
        var most = new IntProperty(20);
        Bind<SliderMaxBinding>(most);
        Assert.Equal(20, Place.Get<Slider>()!.MaxValue);
        // A text is not taken as a number even if it reads like one, so the maximum stays at 20.
        Target.Value = new StringProperty("5");
        Target.ForceUpdateProperties();
        Assert.Equal(20, Place.Get<Slider>()!.MaxValue);
    }
}
