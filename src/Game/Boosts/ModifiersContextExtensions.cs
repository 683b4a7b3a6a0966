using Game.Clients;
using Game.Config;

namespace Game.Boosts;

/// <summary>Lets modifiers lengthen the patience of guests.</summary>
public static class ModifiersContextExtensions
{
    /// <summary>Adds the extra time as a phase of its own before the others. Endless patience gets none.</summary>
    public static PatienceProfile ApplyOvertime(this ModifiersContext context, PatienceProfile profile, ModifierKind type, bool haveCandy)
    {
        var total = profile.Total;
        profile.WithBluePhase(double.IsInfinity(total) ? 0 : context.Apply(total, type) - total);
        return haveCandy ? profile.WithPinkPhase(context.CandyBonusTime) : profile;
    }

    /// <summary>Lengthens all phases by the same factor.</summary>
    public static PatienceProfile ApplyProportional(this ModifiersContext context, PatienceProfile profile, ModifierKind type) =>
        profile.Total > 0 ? PatienceProfile.Scale(profile, context.Apply(profile.Total, type) / profile.Total) : profile;
}
