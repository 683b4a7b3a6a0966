/*
 * Checks the easing curves and the methods that cut a phase, normally between 0 and 1, into parts.
 * Sample values fix the shape of individual curves, and a general test then holds nearly all of
 * them to a continuous path from start to end. The cutting tests concentrate on the borders, where
 * a wrong index or remainder would appear first.
 */
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class PhaseTests
{
    enum Side { Left, Front, Right, Back }

    /// <summary>
    /// Beyond 1 the curves differ: EaseInQuad goes on to 2.25, while Lerp stops at 1. Unknown
    /// returns the phase itself, and the Back curves leave the range between 0 and 1 on purpose.
    /// </summary>
    [Theory]
    [InlineData(EaseType.EaseInQuad, 0.5f, 0.25f)]
    [InlineData(EaseType.EaseInQuad, 1.5f, 2.25f)]
    [InlineData(EaseType.Lerp, 1.5f, 1)]
    [InlineData(EaseType.Unknown, 0.5f, 0.5f)]
    [InlineData(EaseType.EaseOutQuad, 0.5f, 0.75f)]
    [InlineData(EaseType.EaseInOutCubic, 0.25f, 0.0625f)]
    [InlineData(EaseType.EaseOutQuart, 0.5f, 0.9375f)]
    [InlineData(EaseType.EaseInQuint, 0.5f, 0.03125f)]
    [InlineData(EaseType.EaseInSine, 0.5f, 0.29289f)]
    [InlineData(EaseType.EaseOutExpo, 0.5f, 0.96875f)]
    [InlineData(EaseType.EaseInCirc, 0.6f, 0.2f)]
    [InlineData(EaseType.EaseOutBounce, 0.5f, 0.765625f)]
    [InlineData(EaseType.EaseInBounce, 0.5f, 0.234375f)]
    [InlineData(EaseType.EaseInBack, 0.5f, -0.0876975f)]
    [InlineData(EaseType.EaseOutBack, 0.5f, 1.0876975f)]
    [InlineData(EaseType.EaseOutElastic, 0.3f, 0.875f)]
    [InlineData(EaseType.Punch, 0.075f, 0.594604f)]
    public void Each_curve_has_its_shape(EaseType type, float phase, float eased) =>
        Assert.Equal(eased, Phase.Ease(phase, type), 1e-5f);

    /// <summary>
    /// Selected from the enumeration, so a new curve is tested without being listed here. Punch and
    /// Unknown are exempt from the rule of the theory below.
    /// </summary>
    public static readonly TheoryData<EaseType> Curves =
        new(Array.FindAll(Enum.GetValues<EaseType>(), type => type != EaseType.Punch && type != EaseType.Unknown));

    [Theory]
    [MemberData(nameof(Curves))]
    public void Every_curve_goes_from_start_to_end_without_a_jump(EaseType type)
    {
        var ease = Phase.GetEasing(type);
        // The tolerance of 0.03 leaves room for exponential formulas: 1 - 2^-10 misses the end by
        // about 0.02 on this range of 20.
        Assert.Equal(10, ease(10, 30, 0), 0.03f);
        Assert.Equal(30, ease(10, 30, 1), 0.03f);

        const int steps = 10000;
        // Neighbouring samples are 1/10000 apart, so a difference above 0.3 means a jump and not a
        // steep slope.
        for (int i = 1; i <= steps; i++)
            Assert.Equal(ease(10, 30, (i - 1f) / steps), ease(10, 30, (float)i / steps), 0.3f);
    }

    /// <summary>
    /// The result is not wrapped: from 350 to 10 the way leads up through 360, and from 10 to 350
    /// down through 0 towards -10.
    /// </summary>
    [Theory]
    [InlineData(350, 10, 360)]
    [InlineData(10, 350, 0)]
    [InlineData(10, 90, 50)]
    public void Angles_turn_the_shorter_way(float from, float to, float half) =>
        Assert.Equal(half, Phase.CLerp(from, to, 0.5f), 1e-4f);

    /// <summary>
    /// The phase times the count gives index and remainder: 0.625 * 4 = 2.5 is part 2 at 0.5. A
    /// border belongs to the next part, except at the end, where 1 and above stay in the last part
    /// with a sub phase of 1.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 2, 1, 0)]
    [InlineData(0.5f, 6, 3, 0)]
    [InlineData(0.5f, 10, 5, 0)]
    [InlineData(0.625f, 4, 2, 0.5f)]
    [InlineData(1, 4, 3, 1)]
    [InlineData(1.25f, 4, 3, 1)]
    public void A_phase_is_cut_into_parts_that_start_at_zero(float phase, int count, int index, float sub)
    {
        Phase.Split(phase, count, out float subPhase, out int part);

        Assert.Equal((index, sub), (part, subPhase));
    }

    [Fact]
    public void The_last_part_can_grow_past_its_end()
    {
        // 1.25 * 4 = 5, less the 3 parts before the last, leaves 2.
        Phase.SplitUnclampedLast(1.25f, 4, out float subPhase, out int part);

        Assert.Equal((3, 2f), (part, subPhase));
    }

    [Fact]
    public void A_phase_can_be_cut_by_the_values_of_an_enumeration()
    {
        float phase = 0.625f;

        // The count of parts comes from the four values of Side, and the variable passed by
        // reference is overwritten with the sub phase.
        Assert.Equal(Side.Right, Phase.Map<Side>(ref phase));
        Assert.Equal(0.5f, phase);
    }

    [Fact]
    public void Easing_allocates_nothing()
    {
        float sum = 0;

        Assert.Equal(0, ToolkitTest.AllocatedBytes(() =>
        {
            // Counting up works only while the enumeration runs without gaps from Unknown to
            // EaseInOutElastic.
            for (var type = EaseType.Unknown; type <= EaseType.EaseInOutElastic; type++)
                sum += Phase.Ease(0.3f, type);
            Phase.Split(0.3f, 4, out _, out Side side);
            sum += (int)side;
        }));
    }
}
