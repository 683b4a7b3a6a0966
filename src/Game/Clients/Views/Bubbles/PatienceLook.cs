using Engine;

namespace Game.Clients;

/// <summary>How a bubble shows the patience that is left: the colour of the present phase runs out over the colour of the one behind it.</summary>
readonly record struct PatienceLook(PatiencePhase Stage, PatiencePhase NextStage, bool IsPinkOngoing, bool IsBlueOngoing, Color Base, Color Fill, float Phase)
{
    /// <summary>For Pink, Blue, Green, Yellow, Red, and for what is left behind that.</summary>
    public static Color[] DefaultTiers =>
        [new(1, 0, 1), new(0, 0, 1), new(0, 1, 0), new(1, 0.92156863f, 0.015686275f), new(1, 0, 0), new(0.5f, 0.5f, 0.5f)];

    public static PatienceLook Of(PatienceTimer timer, IReadOnlyList<Color> tiers)
    {
        var (phase, next, profile) = (timer.Phase, timer.NextPhase, timer.Profile);
        var tier = phase - PatiencePhase.Pink;
        return new(phase, next == phase ? next + 1 : next,
            phase == PatiencePhase.Pink && profile[PatiencePhase.Pink] > 0,
            phase <= PatiencePhase.Blue && profile[PatiencePhase.Blue] > 0,
            tiers[tier + 1], tiers[tier], (float)timer.PhaseProgress);
    }
}
