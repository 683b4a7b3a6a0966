/*
 * Checks that curves and gradients parsed from text give the right values between and beyond their
 * keys, and that malformed text throws.
 */
using System.Linq;

namespace Engine.Tests;

/// <summary>Content writes what changes over time as "TIME: VALUE; …".</summary>
public sealed class CurveTextTests
{
    /// <summary>
    /// Before the first key and after the last, the nearest key's value holds: 0.5 at -1 and 0 at
    /// 2.
    /// </summary>
    [Fact]
    public void Curves_pass_through_their_keys_in_any_order()
    {
        var curve = AnimationCurve.Parse("1: 0; 0: 0.5; 0.25: 1.2");
        Assert.Equal([0.5f, 0.5f, 1.2f, 0, 0], new[] { -1f, 0, 0.25f, 1, 2 }.Select(curve.Evaluate));
    }

    [Fact]
    public void Gradients_fade_between_their_stops()
    {
        var gradient = Gradient.Parse("0: #FF0000; 1: #FF000000");
        Assert.Equal(0.5f, gradient.Evaluate(0.5f).A, 0.01f);
        Assert.Equal(1, gradient.Evaluate(0.5f).R, 0.01f);
    }

    [Theory]
    [InlineData("")]
    [InlineData("0.5")]
    [InlineData("0: 1; soon: 2")]
    [InlineData("0: 1; 1: much")]
    public void Mistakes_are_told(string text) => Assert.Throws<FormatException>(() => AnimationCurve.Parse(text));
}
