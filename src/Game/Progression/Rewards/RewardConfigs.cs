using Engine;
using Game.Boosts;
using Game.Config;
using Game.Events;
using Game.Models;
using SVCore;

namespace Game.Progression;

// The kinds of rewards, as content describes them.

public sealed class CurrencyRewardConfig : BaseRewardConfig, IRedeemableReward
{
    [Authored] CurrencyTypeEnum _currencyType;

    public CurrencyTypeEnum CurrencyType => _currencyType;

    public void Redeem(GenericOperationSource source, int amount) => CoreHub.Models.Get<CurrencyModel>().Add(_currencyType, amount, source);
}

public sealed class BoostRewardConfig : BaseRewardConfig, IRedeemableReward
{
    [Authored] BaseBoostConfig? _config;

    public BaseBoostConfig? Config => _config;

    public void Redeem(GenericOperationSource source, int amount)
    {
        if (_config != null)
            CoreHub.Models.Get<BoostsModel>().AddCount(_config.BoostType, amount, source);
    }
}

/// <summary>Made by the piece of clothing that it gives.</summary>
public sealed class OutfitRewardConfig : BaseRewardConfig, IRedeemableReward
{
    public AgentType Character { get; private set; }

    public OutfitItem? OutfitItem { get; private set; }

    public void Setup(AgentType character, OutfitItem item) => (Character, OutfitItem) = (character, item);

    /// <summary>Once is enough, whatever the amount.</summary>
    public void Redeem(GenericOperationSource source, int amount)
    {
        if (OutfitItem != null)
            CoreHub.Models.Get<OutfitModel>().AddOwnedItem(OutfitItem, Character);
    }
}

/// <summary>Fewer films between levels, or none at all.</summary>
public sealed class MonetizationPlanRewardConfig : BaseRewardConfig, IRedeemableReward
{
    [Authored] public MonetizationPlan Plan;

    /// <summary>Never takes a better plan away.</summary>
    public void Redeem(GenericOperationSource source, int amount)
    {
        var player = CoreHub.Models.Get<PlayerModel>();
        if (player.MonetizationPlan.Value < Plan)
            player.SetMonetizationPlan(Plan);
    }
}

/// <summary>Several rewards in one.</summary>
public sealed class CompositeRewardConfig : BaseRewardConfig, ICompositeReward
{
    [Authored] public List<RewardAmount> Config = [];

    public List<RewardAmount.ResolvedReward> ResolveParts() => Config.Resolve();
}

/// <summary>Pays for a season of the golden side of the season menu.</summary>
public sealed class GoldenTicketRewardConfig : BaseRewardConfig, IRedeemableReward
{
    public void Redeem(GenericOperationSource source, int amount) => CoreHub.Models.Get<BattlepassModel>().AddGoldenTickets(amount, source);
}

/// <summary>All that is in the piggy bank.</summary>
public sealed class PiggyBankRewardConfig : BaseRewardConfig, IRedeemableReward
{
    static PiggyBankModel PiggyBank => CoreHub.Models.Get<PiggyBankModel>();

    /// <summary>What it held when it was opened.</summary>
    public int GetAmount() => PiggyBank.LastPaid;

    /// <summary>The amount is what is in there, and not what a table says.</summary>
    public void Redeem(GenericOperationSource source, int amount)
    {
        PiggyBank.Break();
        CoreHub.Models.Get<CurrencyModel>().Add(CurrencyTypeEnum.Soft, PiggyBank.LastPaid, source);
    }
}
