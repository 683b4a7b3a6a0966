/*
 * Checks how bindings carry the values of properties into images, texts, sprite renderers and
 * materials. A test puts a component on Place, lets the inherited Bind add a binding with its
 * options set, and compares the component with what the property holds. Later writes to the
 * property show whether the view follows, and some tests unbind, switch Place off or write to the
 * component to see what the binding takes from it. Where one test calls Bind several times, it
 * destroys the earlier binding and switches Place off before the next call.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

/// <summary>Colours, pictures and texts.</summary>
public class LookBindingTests : BindingTest
{
    Image AddImage(Color color)
    {
        var image = Place.Add<Image>();
        image.Color = color;
        return image;
    }

    /// <summary>
    /// Adds the "ui/" prefix, so tests pass short names while a loaded sprite's Name still contains
    /// the prefix. Inside this class the name Sprite means this method, so the type has to be
    /// written Engine.Sprite when a static member is needed.
    /// </summary>
    static Sprite Sprite(string name) => SpriteLibrary.Find("ui/" + name);

    [Fact]
    public void A_tint_follows_the_colour_that_others_give()
    {
        var image = AddImage(Color.Red);
        // The new property is false, so the grey is multiplied with the image's own red: 0.5 x 1
        // for red and 0.5 x 0 for the rest.
        var binding = Bind<GraphicColorBoolBinding>(new BoolProperty(), b => (b.ColorOnFalse, b.Mode) = (new(0.5f, 0.5f, 0.5f), ColorApplyMode.MultiplyOrigin));
        Assert.Equal(new Color(0.5f, 0, 0), image.Color);

        binding.Unbind(true);
        // Written while nothing is bound, so binding again has to read the image's colour anew. If
        // the binding kept the first red as its origin, the last check would not see blue.
        image.Color = Color.Blue;
        binding.Bind(true);
        ((BoolProperty)Target.Value!).Value = true;
        Assert.Equal(Color.Blue, image.Color);
    }

    [Fact]
    public void A_property_can_take_the_authored_colour_first()
    {
        var color = new ColorProperty(Color.Green);
        var image = AddImage(Color.Red);
        // With ReadInitialColor the first transfer runs from image to property, so the property's
        // green is lost. Later writes run the usual way.
        Bind<ColorBinding>(color, b => b.ReadInitialColor = true);
        Assert.Equal((Color.Red, Color.Red), (color.Value, image.Color));
        color.Value = Color.Blue;
        Assert.Equal(Color.Blue, image.Color);
    }

    /// <summary>
    /// Both rows bind red with alpha 0.75 to a text whose own alpha is 0.25. The plain binding
    /// keeps the text's 0.25, the full one takes the 0.75.
    /// </summary>
    [Theory]
    [InlineData(false, 0.25f)]
    [InlineData(true, 0.75f)]
    public void A_text_can_keep_its_transparency(bool full, float alpha)
    {
        var text = Place.Add<Text>();
        text.Color = new(1, 1, 1, 0.25f);
        var color = new ColorProperty(new(1, 0, 0, 0.75f));
        if (full)
            Bind<TextFullColorBinding>(color);
        else
            Bind<TextColorBinding>(color);
        Assert.Equal(new Color(1, 0, 0, alpha), text.Color);
    }

    [Fact]
    public void Numbers_colour_a_graphic_in_several_ways()
    {
        // Lies beyond the end of the blend on purpose: 1.5 has to stop at the second colour
        // instead of running past it.
        var number = new FloatProperty(1.5f);
        var image = AddImage(Color.White);
        // DestroyNow leaves the image green and takes away this writer, so the next binding alone
        // decides what changes.
        Bind<ColorLerpFloatBinding>(number, b => (b.FirstColor, b.SecondColor) = (Color.Red, Color.Green)).DestroyNow();
        Assert.Equal(Color.Green, image.Color);
        Place.SetActive(false);
        number.Value = 0.5f;
        // Only alpha is replaced by 0.5; the green left by the first binding has to survive.
        Bind<ColorChannelBinding>(number, b => b.Channel = ColorChannel.Alpha).DestroyNow();
        Assert.Equal(new Color(0, 1, 0, 0.5f), image.Color);
        Place.SetActive(false);
        // The value 0.5 lies halfway between red at 0 and blue at 1, which gives half of each.
        Bind<ColorGradientBinding>(number, b => Author(b, "gradient", Gradient.Parse("0: #FF0000; 1: #0000FF")));
        Assert.Equal(new Color(0.5f, 0, 0.5f), image.Color);
    }

    [Fact]
    public void A_graphic_blends_to_its_colour_and_begins_anew_from_what_is_shown()
    {
        var color = new TimedColorProperty(Color.Black, 1);
        var image = AddImage(Color.White);
        Bind<ColorLerpBinding>(color);
        // The first colour lands at once, without a blend from the authored white.
        Assert.Equal(Color.Black, image.Color);
        color.Value = Color.White;
        GameLoop.Play(0.5);
        Assert.Equal(0.5f, image.Color.R, 0.05f);
        // Turns round in mid-blend. The new blend has to start from the grey on screen, so red
        // stays near 0.5 right after the write and does not jump to the white that was never
        // reached.
        color.Value = Color.Black;
        Assert.Equal(0.5f, image.Color.R, 0.05f);
        GameLoop.Play(1.1);
        Assert.Equal(Color.Black, image.Color);

        color.Value = Color.Red;
        // Switching the object off ends the running blend on its target. While it is off no frame
        // can move the colour, so a write has to land at once.
        Place.SetActive(false);
        Assert.Equal(Color.Red, image.Color);
        color.Value = Color.Blue;
        Assert.Equal(Color.Blue, image.Color);
        Place.SetActive(true);
        // The object is active again, where a plain write would blend; SetInstant skips that.
        color.SetInstant(Color.Green);
        Assert.Equal(Color.Green, image.Color);
    }

    [Fact]
    public void A_value_of_a_material_changes_one_image_only()
    {
        var shared = new Material();
        var image = AddImage(Color.White);
        image.Material = shared;
        var grey = new FloatProperty(0.25f);
        // The image gets 0.25 while the shared material stays at 1, so the binding must write to a
        // material of the image's own. Writing to the shared one would change each image that uses
        // it.
        Bind<ImageShaderParameterBinding>(grey, b => b.Parameter = "_Saturation");
        Assert.Equal((0.25f, 1f), (image.Material!.Saturation, shared.Saturation));
    }

    [Theory]
    [InlineData(ShaderParameterType.Float, 2.5f)]
    [InlineData(ShaderParameterType.Int, 0)]   // 2.5 is no whole number
    public void A_switch_sets_a_value_of_a_material(ShaderParameterType type, float value)
    {
        var image = AddImage(Color.White);
        // TrueValue is text and is read according to Type, so "2.5" gives 2.5 as a float, while
        // the Int row leaves the value at 0. Both rows also expect the image to be disabled after
        // binding.
        Bind<ImageShaderParameterBoolBinding>(new BoolProperty(true), b => (b.Parameter, b.Type, b.TrueValue) = ("_Flash", type, "2.5"));
        Assert.Equal((value, false), (image.Material!.GetFloat("_Flash"), image.Enabled));
    }

    [Fact]
    public void A_picture_follows_its_property_with_size_mirror_and_pivot()
    {
        var image = AddImage(Color.White);
        image.Sprite = Sprite("icon-star");
        // The authored scale is already mirrored. It counts as the unflipped state, so FlipX =
        // false leaves -1 and FlipX = true turns it into 1.
        Place.Transform.LocalScale = new(-1, 1, 1);
        var picture = new SpriteProperty(Sprite("icon-gem"));
        // InitiateByImage lets the image's star replace the gem that the property held before
        // binding.
        Bind<ImageSpriteBinding>(picture, b => (b.InitiateByImage, b.SetNativeSize, b.OffsetBySpritePivot, b.DefaultSprite) = (true, true, true, Sprite("button-green")));
        Assert.Equal(Sprite("icon-star"), picture.Value);
        Assert.Equal(-1, Place.Transform.LocalScale.X);
        picture.FlipX = true;
        Assert.Equal(1, Place.Transform.LocalScale.X);

        // Null brings in DefaultSprite, and size and pivot have to follow that sprite too.
        // Dividing Pivot by Size turns it into the fraction that the area's pivot uses.
        picture.Value = null;
        var button = Sprite("button-green");
        Assert.Equal((button, button.Size, button.Pivot / button.Size), (image.Sprite, image.Area.SizeDelta, image.Area.Pivot));
    }

    [Fact]
    public void A_picture_that_grows_from_nothing_is_not_mirrored()
    {
        AddImage(Color.White);
        // The object is bound while its scale is zero, as at the start of a growing animation. A
        // later sprite must not bring back that zero or a mirror sign worked out from it.
        Place.Transform.LocalScale = Vector3.Zero;
        var picture = new SpriteProperty(Sprite("icon-gem"));
        Bind<ImageSpriteBinding>(picture);
        Place.Transform.LocalScale = Vector3.One;
        picture.Value = Sprite("icon-star");
        Assert.Equal(1, Place.Transform.LocalScale.X);
    }

    [Fact]
    public void A_missing_picture_hides_the_image()
    {
        var on = new BoolProperty(true);
        var image = AddImage(Color.White);
        var renderer = Place.Add<SpriteRenderer>();
        // This second binding listens to the same "Value" path and is set up by hand before Bind.
        // It has only a sprite for false, the image below only one for true, so in each state
        // exactly one of them lacks a sprite and is disabled.
        var other = Place.Add<SpriteRendererBoolBinding>();
        (other.Path, other.FalseSprite) = ("Value", Sprite("icon-gem"));
        Bind<ImageSpriteBoolBinding>(on, b => b.TrueSprite = Sprite("icon-star"));
        Assert.Equal((true, false), (image.Enabled, renderer.Enabled));
        on.Value = false;
        Assert.Equal((false, true), (image.Enabled, renderer.Enabled));
    }

    [Fact]
    public void A_picture_is_found_by_its_name()
    {
        var name = new StringProperty("icon-gem");
        var image = AddImage(Color.White);
        // The name is looked up in the atlas "ui", which gives "ui/icon-gem". A name that is not
        // found falls back to Default instead of leaving the old picture.
        Bind<AtlasSpriteBinding>(name, b => (b.Atlases, b.Default) = ([new("ui")], Sprite("icon-star")));
        Assert.Equal("ui/icon-gem", image.Sprite?.Name);
        name.Value = "icon-nothing";
        Assert.Equal("ui/icon-star", image.Sprite?.Name);
    }

    [Fact]
    public void A_missing_texture_is_a_clear_one_and_no_texture_is_ever_destroyed()
    {
        var texture = new TextureProperty(Sprite("icon-star"));
        Bind<RawImageTextureBinding>(texture);
        var image = Place.Get<RawImage>()!;
        texture.Value = null;
        Assert.Equal(Engine.Sprite.Clear, image.Texture);
        texture.Value = Sprite("icon-gem");
        Assert.Equal(Sprite("icon-gem"), image.Texture);
        // Both textures have been replaced by now. They come from shared places, so a binding that
        // destroyed what it replaces would break other users.
        Assert.False(Engine.Sprite.Clear.IsDestroyed || Sprite("icon-star").IsDestroyed);
    }

    [Fact]
    public void Of_several_switches_the_last_one_switched_on_is_shown()
    {
        BoolProperty hot = new(true), cold = new(true), other = new();
        (Target.Value, Target.Second, Target.Third) = (hot, cold, other);
        var binding = Place.Add<ImageSpriteBoolsBinding>();
        (binding.Paths, binding.TrueSprites) = (["Value", "Second", "Third"], [Sprite("icon-fire"), Sprite("icon-freeze"), Sprite("icon-star")]);
        Place.SetActive(true);
        var image = Place.Get<Image>()!;
        Assert.Equal("ui/icon-freeze", image.Sprite?.Name);
        // Switching cold off does not fall back to hot, though hot is still on: the picture stays
        // until another switch goes on or none is left on.
        cold.Value = false;
        Assert.Equal("ui/icon-freeze", image.Sprite?.Name);
        hot.Value = false;
        Assert.False(image.Enabled);
        other.Value = true;
        Assert.Equal((true, "ui/icon-star"), (image.Enabled, image.Sprite?.Name));
    }

    /// <summary>
    /// StripLeft drops characters from the start and keeps the last five, StripRight keeps the
    /// first five, and -1 means no limit. Upper case touches the value but not the format, whose
    /// outer spaces are trimmed: "ABC coins".
    /// </summary>
    [Theory]
    [InlineData("abcdefg", 5, TextLimitMode.StripLeft, false, "", "cdefg")]
    [InlineData("abcdefg", 5, TextLimitMode.StripRight, false, "", "abcde")]
    [InlineData("abc", -1, TextLimitMode.StripRight, true, " {0} coins ", "ABC coins")]
    [InlineData(null, 0, TextLimitMode.StripRight, true, "", "")]
    public void A_text_is_formatted_and_cut(string? value, int limit, TextLimitMode mode, bool upper, string format, string shown)
    {
        var text = Place.Add<Text>();
        Bind<TextBinding>(new StringProperty(value), b => (b.CharacterLimit, b.CharacterLimitMode, b.ForceUpperCase, b.FormatString) = (limit, mode, upper, format));
        Assert.Equal(shown, text.Content);
    }

    [Theory]
    [InlineData("12", 12)]
    [InlineData("12a", 5)]
    public void What_is_typed_becomes_a_number(string typed, int stored)
    {
        var number = new IntProperty(5);
        var field = Place.Add<InputField>();
        Bind<TextBinding>(number);
        Assert.Equal("5", field.Content);
        // Typing writes back through the binding. "12a" is no whole number, so the property keeps
        // its 5.
        field.Content = typed;
        Assert.Equal(stored, number.Value);
    }

    [Fact]
    public void A_format_in_an_input_field_does_not_feed_on_itself()
    {
        var name = new StringProperty("Ann");
        var field = Place.Add<InputField>();
        // The field's content is also an input, so the formatted text must not be written back.
        // Otherwise the name would become "<Ann>" and be wrapped again.
        Bind<TextBinding>(name, b => b.FormatString = "<{0}>");
        Assert.Equal(("<Ann>", "Ann"), (field.Content, name.Value));
    }

    [Fact]
    public void A_coloured_pair_of_texts_is_shown_in_parts()
    {
        var value = new ColorStrStrProperty(new(Color.Red, "hot", "cold"));
        var text = Place.Add<Text>();
        var color = Place.Add<TextCSSBinding>();
        color.Path = "Value";
        Bind<TextCSSBinding>(value, b => b.ElementType = CssElementType.Str2);
        Assert.Equal((Color.Red, "cold"), (text.Color, text.Content));
        // Null empties the text but leaves the last colour, as there is no new one to show.
        value.Value = null;
        Assert.Equal((Color.Red, ""), (text.Color, text.Content));
    }
}
