using Game.Config;
using Game.Models;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>Everything that can be given, by the names that tables use.</summary>
public sealed class RewardsDB : ScriptableDatabase<BaseRewardConfig>
{
    Dictionary<string, BaseRewardConfig> _aliasMap = [];

    /// <summary>Of two with the same name the first counts.</summary>
    public void Initialize()
    {
        var map = new Dictionary<string, BaseRewardConfig>();
        foreach (var reward in DB)
            if (reward.Alias != "" && !map.TryAdd(reward.Alias, reward))
                Prod.LogError($"Two rewards are called {reward.Alias}: {map[reward.Alias].Name} and {reward.Name}. The first one counts.", this);
        _aliasMap = map;
    }

    public BaseRewardConfig? GetByAlias(string? alias) => alias == null ? null : _aliasMap.GetValueOrDefault(alias);

    public BaseRewardConfig? GetCurrencyReward(CurrencyTypeEnum type) => GetByAlias(type.ToString());
}
