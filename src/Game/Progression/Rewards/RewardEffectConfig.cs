using Engine;
using Game.Models;
using SVCore;

namespace Game.Progression;

/// <summary>An advantage that lasts until it is switched off, such as one of the season menu's golden side.</summary>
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
    [Authored] int _additionalLives;
    bool _isActivated;

    public override int Count => _additionalLives;

    public override int IconDisplayCount => _additionalLives + PlayerSaveData.FirstLives;

    public override string RewardDescription => LocalizedDescription.Get(IconDisplayCount, PlayerSaveData.FirstLives);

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
