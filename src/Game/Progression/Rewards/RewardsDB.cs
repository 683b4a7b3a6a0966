using Game.Config;
using Game.Models;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>All rewards, by the names that tables use.</summary>
public sealed class RewardsDB : ScriptableDatabase<BaseRewardConfig>
{
    Dictionary<string, BaseRewardConfig> _aliasMap = [];

    /// <summary>Learns the names of all rewards. When two have the same name, the first one counts.</summary>
    public void Initialize()
    {
        var map = new Dictionary<string, BaseRewardConfig>();
        foreach (var reward in DB)
        {
            var name = reward.Alias;
            if (name != "" && !map.TryAdd(name, reward))
                Prod.LogError($"Two rewards are called {name}: {map[name].Name} and {reward.Name}. The first one counts.", this);
        }
        _aliasMap = map;
    }

    public BaseRewardConfig? GetByAlias(string? alias) => alias == null ? null : _aliasMap.GetValueOrDefault(alias);

    public BaseRewardConfig? GetCurrencyReward(CurrencyTypeEnum type) => GetByAlias(type.ToString());
}
