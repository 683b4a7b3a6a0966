using Engine;

namespace Game.Boosts;

/// <summary>
/// A boost that is used in the middle of a level, and again after a while. When it works for some seconds, its handler counts them.
/// </summary>
public sealed class OneShotBoostConfig : BaseBoostConfig
{
    [Authored] float _reuseDelay;

    /// <summary>How long it takes until the boost can be used again, in seconds.</summary>
    public float ReuseDelay => _reuseDelay;

    public override double ActivePeriod => 0;
}
