using Engine;

namespace Game.Boosts;

/// <summary>A boost that does one thing at once, and can be used again after a while.</summary>
public sealed class OneShotBoostConfig : BaseBoostConfig
{
    [Authored] float _reuseDelay;

    /// <summary>How long it takes until the boost can be used again, in seconds.</summary>
    public float ReuseDelay => _reuseDelay;

    public override double ActivePeriod => 0;
}
