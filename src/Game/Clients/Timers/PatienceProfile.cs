using Game.Config;

namespace Game.Clients;

/// <summary>
/// How many seconds each phase of a guest's patience lasts. Copies share their lengths: what is written into one holds for
/// a timer that runs through another.
/// </summary>
public readonly struct PatienceProfile
{
    const int FirstPhase = (int)PatiencePhase.Pink;

    readonly double[]? _lengths;

    public PatienceProfile(double pink, double blue, double green, double yellow, double red) =>
        _lengths = [pink, blue, green, yellow, red];

    /// <summary>Patience that never runs out. Each call makes a new profile, so that nobody writes into another's lengths.</summary>
    public static PatienceProfile Infinite => new(0, 0, double.PositiveInfinity, double.PositiveInfinity, double.PositiveInfinity);

    public static PatienceProfile Zero => new(0, 0, 0, 0, 0);

    public double this[PatiencePhase phase] => _lengths?[(int)phase - FirstPhase] ?? 0;

    public double Total => From(PatiencePhase.Pink);

    /// <summary>Green, yellow and red from a formula of one number, which counts them from 0.</summary>
    public static PatienceProfile FromFormula(IFormula formula) => new(0, 0, formula.Evaluate(0), formula.Evaluate(1), formula.Evaluate(2));

    public static PatienceProfile Scale(PatienceProfile profile, double factor) => new(
        profile[PatiencePhase.Pink] * factor, profile[PatiencePhase.Blue] * factor, profile[PatiencePhase.Green] * factor,
        profile[PatiencePhase.Yellow] * factor, profile[PatiencePhase.Red] * factor);

    /// <summary>
    /// Makes patience so many seconds longer in all, spread over the phases. A profile without a length or without an end cannot be
    /// stretched, and counts as no patience then.
    /// </summary>
    public static PatienceProfile Extend(PatienceProfile profile, double seconds) =>
        Scale(profile, (profile.Total + seconds) / profile.Total);

    /// <summary>Sets the length of a phase, in this profile and in all its copies.</summary>
    public PatienceProfile WithPinkPhase(double seconds) => With(PatiencePhase.Pink, seconds);

    /// <inheritdoc cref="WithPinkPhase"/>
    public PatienceProfile WithBluePhase(double seconds) => With(PatiencePhase.Blue, seconds);

    /// <summary>Seconds that are left when a phase begins.</summary>
    internal double From(PatiencePhase phase)
    {
        var sum = 0.0;
        for (; phase <= PatiencePhase.Red; phase++)
            sum += this[phase];
        return sum;
    }

    PatienceProfile With(PatiencePhase phase, double seconds)
    {
        if (_lengths != null)
            _lengths[(int)phase - FirstPhase] = seconds;
        return this;
    }
}
