/*
 * Checks bindings that look up a number in an authored table or list of ranges and show an object,
 * picture, colour, scale, text style, animator state or size by the line found. A test prepares
 * components on Place, then calls Bind with a property and a callback that fills in the binding's
 * fields; what the callback sets already counts for the first value shown. After that the test
 * assigns numbers and reads the components back. Much of the checking is about numbers without a
 * line, where the bindings differ: some keep what was shown, some go back to a default.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class TableBindingTests : BindingTest
{
    /// <summary>
    /// No table here has a line for -100, so a test that binds before assigning starts outside its
    /// table, and the numbers it assigns later are real changes. xUnit builds a new instance for
    /// each case, so no number carries over.
    /// </summary>
    readonly IntProperty _number = new(-100);

    /// <summary>
    /// The table has lines for 1, 2 and 4. With boundary values 0 falls to the first line and 9 to
    /// the last; without them 9 changes nothing.
    /// </summary>
    [Theory]
    [InlineData(2, true, "2")]
    [InlineData(0, true, "1")]
    [InlineData(9, true, "4")]
    [InlineData(3, true, "1")]    // between two lines: what was shown stays
    [InlineData(9, false, "1")]
    public void One_of_several_objects_is_shown(int number, bool useBoundaryValues, string shown)
    {
        SceneObject[] objects = [new("1", Place.Transform), new("2", Place.Transform), new("4", Place.Transform)];
        Bind<VisibilityIntBinding>(_number, b =>
        {
            Author(b, "elements", Table<VisibilityIntBinding.Element>((1, "object", objects[0]), (2, "object", objects[1]), (4, "object", objects[2])));
            Author(b, "useBoundaryValues", useBoundaryValues);
        });
        // Showing object 1 first gives a known state, so the cases that expect "1" for 3 and for 9
        // prove that it was kept.
        _number.Value = 1;
        _number.Value = number;
        Assert.Equal(shown, Assert.Single(objects, o => o.ActiveSelf).Name);
    }

    [Theory]
    [InlineData(1, false, "ui/icon-star")]
    [InlineData(7, false, "ui/icon-gift")]
    [InlineData(7, true, "ui/icon-gem")]
    [InlineData(0, true, "ui/icon-star")]
    [InlineData(2, false, null)]              // a line without a picture
    public void A_picture_belongs_to_each_number(int number, bool useBoundaryValues, string? sprite)
    {
        var (image, renderer) = (Place.Add<Image>(), Place.Add<SpriteRenderer>());
        Bind<SpriteIntBinding>(_number, b =>
        {
            Author(b, "elements", Table<SpriteIntBinding.SpriteElement>((1, "sprite", Sprite("icon-star")), (2, "sprite", null), (3, "sprite", Sprite("icon-gem"))));
            Author(b, "default", Sprite("icon-gift"));
            Author(b, "useBoundaryValues", useBoundaryValues);
        });
        _number.Value = number;
        Assert.Equal((sprite, sprite), (image.Sprite?.Name, renderer.Sprite?.Name));
        Assert.Equal((sprite != null, sprite != null), (image.Enabled, renderer.Enabled));
    }

    /// <summary>
    /// Sprite names keep the "ui/" prefix, which is why the expected names in the tests carry it.
    /// </summary>
    static Sprite Sprite(string name) => SpriteLibrary.Find("ui/" + name);

    // In a table from high to low both of its ends may claim a number; pictures and colours decide differently.
    [Theory]
    [InlineData(2, "ui/icon-star", "#FF0000FF")]
    [InlineData(0, "ui/icon-gem", "#FF0000FF")]
    [InlineData(9, "ui/icon-star", "#0000FFFF")]
    public void A_table_is_not_sorted(int number, string sprite, string color)
    {
        var image = Place.Add<Image>();
        // This binding gets its path and table by hand, and the one Bind call below makes both
        // bindings follow _number.
        var colors = Place.Add<GraphicColorIntBinding>();
        colors.Path = "Value";
        // The first line is 3 and the last is 1, so 2 is below the first and above the last, and
        // both ends claim it. The picture then comes from the last line (star) and the colour from
        // the first (red). For 0 just the first line claims, for 9 just the last, and the two
        // bindings agree on the line.
        Author(colors, "elements", Table<ColorElement>((3, "color", Color.Red), (1, "color", Color.Blue)));
        Author(colors, "useBoundaryValues", true);
        Bind<SpriteIntBinding>(_number, b =>
        {
            Author(b, "elements", Table<SpriteIntBinding.SpriteElement>((3, "sprite", Sprite("icon-gem")), (1, "sprite", Sprite("icon-star"))));
            Author(b, "useBoundaryValues", true);
        });
        _number.Value = number;
        Assert.Equal((sprite, color), (image.Sprite?.Name, image.Color.ToString()));
    }

    [Fact]
    public void A_number_without_a_colour_keeps_the_present_one()
    {
        var renderer = Place.Add<SpriteRenderer>();
        Bind<SpriteRendererColorIntBinding>(_number, b => Author(b, "elements", Table<ColorElement>((1, "color", Color.Red))));
        Assert.Equal(Color.White, renderer.Color);
        _number.Value = 1;
        // 2 has no line and there is no default here, so the red set for 1 has to remain.
        _number.Value = 2;
        Assert.Equal(Color.Red, renderer.Color);
    }

    [Fact]
    public void A_number_without_a_scale_has_the_authored_one()
    {
        // The scale has to be set before Bind, because this is the value the binding returns to
        // when a number such as 5 has no line.
        Place.Transform.LocalScale = new(3);
        Bind<ScaleIntBinding>(_number, b => Author(b, "elements", Table<ScaleIntBinding.ScaleElement>((1, "scale", new Vector3(2)))));
        _number.Value = 1;
        Assert.Equal(new(2), Place.Transform.LocalScale);
        _number.Value = 5;
        Assert.Equal(new(3), Place.Transform.LocalScale);
    }

    [Fact]
    public void A_text_has_a_style_for_each_number()
    {
        Bind<TextMaterialsIntBinding>(_number, b => (b.Elements, b.Default) =
            (Table<TextMaterialsIntBinding.MaterialElement>((1, "material", TextStyle.Outlined)), TextStyle.Plain));
        // -100 has no line, so the default style is in place straight after Bind, without any
        // change of the number.
        Assert.Equal(TextStyle.Plain, Place.Get<Text>()!.Style);
        _number.Value = 1;
        Assert.Equal(TextStyle.Outlined, Place.Get<Text>()!.Style);
    }

    [Fact]
    public void An_animator_shows_the_end_of_the_first_state_and_plays_later_ones()
    {
        var controller = new AnimatorController();
        controller.Layers.Add(new("Base"));
        controller.Layers[0].States.AddRange([new("Closed") { Length = 1 }, new("Open") { Length = 1 }]);
        Place.Add<Animator>().Controller = controller;
        var animator = Place.Get<Animator>()!;
        // Set before Bind, so that 2 is the first value the binding sees. A first value shows its
        // state already finished, while the later change to 3 starts "Closed" at time 0.
        _number.Value = 2;
        Bind<AnimatorPlayIntBinding>(_number, b => Author(b, "elements",
            Table<AnimatorPlayIntBinding.AnimationElement>((2, "state", "Open"), (3, "state", "Closed"))));
        GameLoop.Tick(Frame);
        Assert.True(animator.GetCurrentState().IsName("Open"));
        Assert.True(animator.GetCurrentState().NormalizedTime >= 1);
        _number.Value = 3;
        Assert.True(animator.GetCurrentState().IsName("Closed"));
        Assert.Equal(0, animator.GetCurrentState().NormalizedTime);
    }

    [Fact]
    public void Where_ranges_overlap_the_present_one_stays()
    {
        // 7.9 lies in both of the first two ranges, and the earlier one, star, is taken.
        var weight = new FloatProperty(7.9f);
        var image = Place.Add<Image>();
        Bind<ImageSpriteRangeBinding>(weight, b => b.Ranges =
        [
            new() { Sprite = Sprite("icon-star"), FromValue = 0, ToValue = 10 },
            new() { Sprite = Sprite("icon-gem"), FromValue = 5, ToValue = 20 },
            new() { FromValue = 21, ToValue = 30 },
        ]);
        var shown = new List<string?>();
        // 10.9 still counts as inside 0 to 10, so star stays; 12 leaves that range for gem; 7 is
        // in both again and gem stays. 25 finds a range without a picture and 99 finds no range,
        // and both leave nothing shown.
        foreach (float value in new[] { 10.9f, 12, 7, 25, 99 })
        {
            weight.Value = value;
            // "ui/icon-" has eight characters, so the slice leaves the short name such as "star".
            shown.Add(image.Enabled ? image.Sprite?.Name[8..] : null);
        }
        Assert.Equal(["star", "gem", "gem", null, null], shown);
    }

    [Fact]
    public void A_size_also_goes_to_the_layout_where_it_asks_for_one()
    {
        var element = Place.Add<LayoutElement>();
        // Just the width is given a value; the height stays at -1, meaning unset. The binding
        // overwrites the width with 300 and later 10, but leaves the unset height alone.
        element.PreferredWidth = 50;
        _number.Value = 3;
        Bind<RectSizeRangeBinding>(_number, b =>
            (b.Ranges, b.DefaultSize) = ([new() { Size = new(300, 200), FromValue = 1, ToValue = 5 }], new(10, 20)));
        var area = (RectTransform)Place.Transform;
        Assert.Equal((new Vector2(300, 200), 300f, -1f), (area.SizeDelta, element.PreferredWidth, element.PreferredHeight));
        _number.Value = 6;
        Assert.Equal((new Vector2(10, 20), 10f, -1f), (area.SizeDelta, element.PreferredWidth, element.PreferredHeight));
    }
}
