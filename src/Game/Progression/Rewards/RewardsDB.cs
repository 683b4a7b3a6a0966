using Game.Config;
using Game.Models;

namespace Game.Progression;

/// <summary>Everything that can be given, by the names that tables use.</summary>
public sealed class RewardsDB : ScriptableDatabase<BaseRewardConfig>
{
    Dictionary<string, BaseRewardConfig> _aliasMap = [];

    /// <exception cref="ArgumentException">Two rewards have the same name.</exception>
    public void Initialize()
    {
        var map = new Dictionary<string, BaseRewardConfig>();
        foreach (var reward in DB)
            if (reward.Alias != "")
                map.Add(reward.Alias, reward);
        _aliasMap = map;
    }

    public BaseRewardConfig? GetByAlias(string? alias) => alias == null ? null : _aliasMap.GetValueOrDefault(alias);

    public BaseRewardConfig? GetCurrencyReward(CurrencyTypeEnum type) => GetByAlias(type.ToString());
}
