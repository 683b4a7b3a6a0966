using Engine;

namespace Game.Clients;

/// <summary>
/// How a bubble shows the patience that is left: the colour of the present phase runs out over the colour of the one behind it.
/// </summary>
/// <param name="IsPinkOngoing">Some of the extra time that is shown in pink is left; the same goes for blue.</param>
/// <param name="Base">The colour of the phase behind the present one.</param>
/// <param name="Fill">The colour of the present phase.</param>
/// <param name="Phase">How much of the present phase is left, from 1 to 0.</param>
readonly record struct PatienceLook(PatiencePhase Stage, PatiencePhase NextStage, bool IsPinkOngoing, bool IsBlueOngoing,
    Color Base, Color Fill, float Phase)
{
    /// <summary>The colours of the phases from pink to red, then the one that is left when all patience is gone.</summary>
    public static Color[] DefaultTiers =>
        [new(1, 0, 1), new(0, 0, 1), new(0, 1, 0), new(1, 0.92156863f, 0.015686275f), new(1, 0, 0), new(0.5f, 0.5f, 0.5f)];

    public static PatienceLook Of(PatienceTimer timer, IReadOnlyList<Color> tiers)
    {
        var phase = timer.Phase;
        var next = timer.NextPhase == phase ? phase + 1 : timer.NextPhase;
        var isPinkOngoing = phase == PatiencePhase.Pink && timer.Profile[PatiencePhase.Pink] > 0;
        var isBlueOngoing = phase <= PatiencePhase.Blue && timer.Profile[PatiencePhase.Blue] > 0;
        var tier = phase - PatiencePhase.Pink;
        return new(phase, next, isPinkOngoing, isBlueOngoing, tiers[tier + 1], tiers[tier], (float)timer.PhaseProgress);
    }
}
