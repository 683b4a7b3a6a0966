/*
 * Describes a wait as a clock and a moment on it: Phase gives the part of the frame it belongs to,
 * and IsOver says whether the moment has come.
 */
namespace Engine;

/// <summary>What a routine yields to wait for longer than a frame.</summary>
public readonly record struct Pause
{
    enum Clock { Scaled, Unscaled, EndOfFrame, FixedStep }

    readonly Clock _clock;
    /// <summary>
    /// A moment, not a length: Seconds(2) made at 10 ends at 12, however late it is yielded.
    /// </summary>
    readonly double _until;

    Pause(Clock clock, double until = 0) => (_clock, _until) = (clock, until);

    public static Pause Seconds(double seconds) => new(Clock.Scaled, Time.Now + seconds);

    public static Pause UnscaledSeconds(double seconds) => new(Clock.Unscaled, Time.UnscaledNow + seconds);

    public static readonly Pause EndOfFrame = new(Clock.EndOfFrame);

    public static readonly Pause FixedStep = new(Clock.FixedStep);

    internal Routines.Phase Phase => _clock switch
    {
        Clock.EndOfFrame => Routines.Phase.EndOfFrame,
        Clock.FixedStep => Routines.Phase.Fixed,
        _ => Routines.Phase.Update,
    };

    /// <summary>
    /// The slack of 1e-9 absorbs rounding in the sum. The other two clocks have no moment to reach,
    /// so they are over whenever asked.
    /// </summary>
    internal bool IsOver => _clock switch
    {
        Clock.Scaled => Time.Now >= _until - 1e-9,
        Clock.Unscaled => Time.UnscaledNow >= _until - 1e-9,
        _ => true,
    };
}
