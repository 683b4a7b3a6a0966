using Engine;

namespace Game.Progression;

/// <summary>Something good that lasts as long as its owner keeps it on.</summary>
public abstract class RewardEffectConfig : BaseRewardConfig
{
    public virtual int Count => 1;

    public virtual int IconDisplayCount => Count;
}

/// <summary>Room for more lives.</summary>
public sealed class MaxLivesRewardEffectConfig : RewardEffectConfig
{
    const int UsualLives = 5;

    [Authored] int _additionalLives;

    public override int Count => _additionalLives;

    public override int IconDisplayCount => _additionalLives + UsualLives;

    public override string RewardDescription => LocalizedDescription.Get(IconDisplayCount, UsualLives);
}
