using Engine;
using Game.Boosts;
using Game.Config;
using Game.Events;
using Game.Models;
using SVCore;

namespace Game.Progression;

// The kinds of rewards, as content describes them.

/// <summary>An amount of a currency.</summary>
public sealed class CurrencyRewardConfig : BaseRewardConfig, IRedeemableReward
{
    [Authored] CurrencyTypeEnum _currencyType;

    public CurrencyTypeEnum CurrencyType => _currencyType;

    public void Redeem(GenericOperationSource source, int amount) => CoreHub.Models.Get<CurrencyModel>().Add(_currencyType, amount, source);
}

/// <summary>A number of boosts of one kind.</summary>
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

/// <summary>A piece of clothing, which makes this reward itself.</summary>
public sealed class OutfitRewardConfig : BaseRewardConfig, IRedeemableReward
{
    public AgentType Character { get; private set; }

    public OutfitItem? OutfitItem { get; private set; }

    public void Setup(AgentType character, OutfitItem item)
    {
        Character = character;
        OutfitItem = item;
    }

    /// <summary>Gives the piece of clothing once, whatever the amount.</summary>
    public void Redeem(GenericOperationSource source, int amount)
    {
        if (OutfitItem != null)
            CoreHub.Models.Get<OutfitModel>().AddOwnedItem(OutfitItem, Character);
    }
}

/// <summary>A plan with fewer advertisements between levels, or none at all.</summary>
public sealed class MonetizationPlanRewardConfig : BaseRewardConfig, IRedeemableReward
{
    [Authored] public MonetizationPlan Plan;

    /// <summary>Gives the player the plan, unless he has a better one.</summary>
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

/// <summary>A ticket that opens the golden side of the season menu for a season.</summary>
public sealed class GoldenTicketRewardConfig : BaseRewardConfig, IRedeemableReward
{
    public void Redeem(GenericOperationSource source, int amount) => CoreHub.Models.Get<BattlepassModel>().AddGoldenTickets(amount, source);
}

/// <summary>All coins that are in the piggy bank.</summary>
public sealed class PiggyBankRewardConfig : BaseRewardConfig, IRedeemableReward
{
    static PiggyBankModel PiggyBank => CoreHub.Models.Get<PiggyBankModel>();

    /// <summary>The coins that came out when the piggy bank was opened.</summary>
    public int GetAmount() => PiggyBank.LastPaid;

    /// <summary>Opens the piggy bank and gives the player what is in there, whatever amount a table says.</summary>
    public void Redeem(GenericOperationSource source, int amount)
    {
        PiggyBank.Break();
        CoreHub.Models.Get<CurrencyModel>().Add(CurrencyTypeEnum.Soft, PiggyBank.LastPaid, source);
    }
}
