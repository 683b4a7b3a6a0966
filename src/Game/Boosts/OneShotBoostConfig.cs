using Engine;

namespace Game.Boosts;

/// <summary>Does one thing at once, and can then be used again after a while.</summary>
public sealed class OneShotBoostConfig : BaseBoostConfig
{
    [Authored] float _reuseDelay;

    /// <summary>In seconds.</summary>
    public float ReuseDelay => _reuseDelay;

    public override double ActivePeriod => 0;
}
