using Engine;
using Game.Models;
using SVCore;

namespace Game.Progression;

/// <summary>Something good that lasts as long as its owner keeps it on.</summary>
public abstract class RewardEffectConfig : BaseRewardConfig
{
    public virtual int Count => 1;

    public virtual int IconDisplayCount => Count;

    public abstract void Activate(GenericOperationSource source);

    public abstract void Deactivate(GenericOperationSource source);
}

/// <summary>Room for more lives.</summary>
public sealed class MaxLivesRewardEffectConfig : RewardEffectConfig
{
    const int UsualLives = 5;

    [Authored] int _additionalLives;
    bool _isActivated;

    public override int Count => _additionalLives;

    public override int IconDisplayCount => _additionalLives + UsualLives;

    public override string RewardDescription => LocalizedDescription.Get(IconDisplayCount, UsualLives);

    public override void Activate(GenericOperationSource source) => SetActivated(true, source);

    public override void Deactivate(GenericOperationSource source) => SetActivated(false, source);

    void SetActivated(bool isActivated, GenericOperationSource source)
    {
        if (isActivated == _isActivated)
            return;
        _isActivated = isActivated;
        CoreHub.Models.Get<PlayerModel>().AddMaxLives(isActivated ? _additionalLives : -_additionalLives, source);
    }
}
