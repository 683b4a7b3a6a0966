using Engine;
using Game.Models;
using Game.Shop;
using Game.World;

namespace Game.Progression;

// The kinds of rewards, as content describes them.

public sealed class CurrencyRewardConfig : BaseRewardConfig
{
    [Authored] CurrencyTypeEnum _currencyType;

    public CurrencyTypeEnum CurrencyType => _currencyType;
}

public sealed class BoostRewardConfig : BaseRewardConfig
{
    [Authored] BaseBoostConfig? _config;

    public BaseBoostConfig? Config => _config;
}

/// <summary>Made by the piece of clothing that it gives.</summary>
public sealed class OutfitRewardConfig : BaseRewardConfig
{
    public AgentType Character { get; private set; }

    public OutfitItem? OutfitItem { get; private set; }

    public void Setup(AgentType character, OutfitItem item) => (Character, OutfitItem) = (character, item);
}

/// <summary>Fewer films between levels, or none at all.</summary>
public sealed class MonetizationPlanRewardConfig : BaseRewardConfig
{
    [Authored] public MonetizationPlan Plan;
}

/// <summary>Several rewards in one.</summary>
public sealed class CompositeRewardConfig : BaseRewardConfig
{
    [Authored] public List<RewardAmount> Config = [];
}

public sealed class GoldenTicketRewardConfig : BaseRewardConfig;

public sealed class PiggyBankRewardConfig : BaseRewardConfig;
