/*
 * Tests colour conversion between RGB and hue, saturation and brightness, changes to single
 * channels, the named palette, and the conversion of millimetres to pixels. Colour cases compare
 * exact values where the arithmetic allows it and use a tolerance for hue.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class ColorsTests : ToolkitTest
{
    [Theory]
    [InlineData(1, 0, 0, 0, 1, 1)]
    [InlineData(0, 1, 0, 1 / 3f, 1, 1)]
    [InlineData(0, 0, 1, 2 / 3f, 1, 1)]
    [InlineData(1, 0, 1, 5 / 6f, 1, 1)]
    [InlineData(1, 1, 0, 1 / 6f, 1, 1)]
    [InlineData(0, 0, 0, 0, 0, 0)]
    [InlineData(0.5f, 0.5f, 0.5f, 0, 0, 0.5f)]
    [InlineData(0.2f, 0.4f, 0.8f, 0.6111111f, 0.75f, 0.8f)]
    public void Colours_are_told_by_hue_and_back(float r, float g, float b, float hue, float saturation, float brightness)
    {
        var color = new Color(r, g, b, 0.5f);
        // Hue is a fraction of the full circle. For (0.2, 0.4, 0.8) the spread is 0.6, so
        // saturation is 0.6 / 0.8 = 0.75 and hue is (4 + (0.2 - 0.4) / 0.6) / 6 = 0.611. Greys
        // have no hue and give 0.
        var hsb = new HSBColor(color);

        Assert.Equal(hue, hsb.h, 0.0001f);
        Assert.Equal((saturation, brightness, 0.5f), (MathF.Round(hsb.s, 5), hsb.b, hsb.a));
        Assert.Equal(color, hsb.ToColor());
    }

    [Fact]
    public void Colours_blend_along_the_shorter_way_around()
    {
        // From 0.9 to 0.1 the short way crosses 1, with the middle at 0.9 + 0.1 = 1. The remainder
        // by 1.0001 keeps that 1, which a remainder by 1 would turn into 0.
        Assert.Equal(1, HSBColor.Lerp(new(0.9f, 1, 1), new(0.1f, 1, 1), 0.5f).h % 1.0001f, 0.001f);
        // Black has no hue or saturation of its own, so both come from the other colour and only
        // brightness is blended.
        Assert.Equal(new HSBColor(0.3f, 0.8f, 0.25f), HSBColor.Lerp(new(0, 0, 0), new(0.3f, 0.8f, 1), 0.25f));
        Assert.Equal(Color.Red, new HSBColor(1, 1, 1).ToColor());
    }

    [Fact]
    public void One_side_of_a_colour_is_changed()
    {
        var sprite = new SceneObject("sprite").Add<SpriteRenderer>();
        sprite.Color = new Color(0.1f, 0.2f, 0.3f, 0.5f);

        sprite.SetColorOnly(Color.Red);
        // The sprite keeps its own alpha of 0.5 although red is opaque.
        Assert.Equal(new Color(1, 0, 0, 0.5f), sprite.Color);
        sprite.SetAlpha(1);
        Assert.Equal(Color.Red, sprite.Color);
        Assert.Equal(new Color(0.1f, 0.7f, 0.3f), new Color(0.1f, 0.2f, 0.3f).WithG(0.7f));
        Assert.Equal(("#FF0000FF", "FF0000FF"), (Color.Red.ToHexString(), Color.Red.ToHexString(false)));
    }

    [Fact]
    public void The_palette_is_read_whole()
    {
        Assert.Equal(28, NiceColors.Colors.Count);
        Assert.Same(NiceColors.Colors, NiceColors.Colors);
        Assert.Equal("#0099CCFF", NiceColors.Blue.ToHexString());
        Assert.Equal("Invalid hexa color ?", Assert.ThrowsAny<Exception>(() => NiceColors.GetColor("?")).Message);
    }

    [Fact]
    public void Lengths_follow_the_density_of_the_screen()
    {
        Screen.SetSize(1280, 720, 160);
        // 25.4 millimetres are one inch, so the result equals the density.
        Assert.Equal(160, DisplayTools.ConvertMillimetersToPixels(25.4f), 0.01f);
        Screen.SetSize(1280, 720);
    }
}
