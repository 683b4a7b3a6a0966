using System.Linq;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Models;

namespace Tables;

/// <summary>Knows the names of all rewards from rewards.tsv, and reads cells that name rewards.</summary>
sealed class RewardNames
{
    readonly HashSet<string> _names;

    public RewardNames(Mistakes mistakes)
    {
        var table = Table.Read("rewards", mistakes);
        _names = [.. table.Rows.Select(row => row["alias"]).Where(alias => alias != "")];
        if (_names.Count < table.Rows.Count(row => row.Has("alias")))
            table.ExpectUnique("alias");
        foreach (var boost in BoostParameterMap.ForSale.Select(BoostParameterMap.GetCurrency))
            if (!_names.Contains(boost.ToString()))
                mistakes.Add(table.File, 1, $"there is no line for {boost}, which the game sells");
    }

    /// <summary>Reads the rewards of an event, which can be of any kind.</summary>
    public EventRewardPacket[] ForEvent(Row row, string column) => [.. row.Amounts(column).Select(one =>
    {
        if (!_names.Contains(one.Name))
            row.Report($"{column}: there is no reward \"{one.Name}\"{Nearest.Hint(one.Name, _names)}");
        return new EventRewardPacket { reward = one.Name, amount = new() { min = one.Amount, max = one.Amount, step = 1 } };
    })];

    /// <summary>Reads the rewards of something in the shop, which can only be currencies.</summary>
    public CurrencyAmount[] ForShop(Row row, string column) => [.. row.Amounts(column).Select(one =>
    {
        if (!_names.Contains(one.Name) || !Enum.TryParse<CurrencyTypeEnum>(one.Name, out var currency))
        {
            row.Report($"{column}: \"{one.Name}\" is nothing that can be counted{Nearest.Hint(one.Name, _names)}");
            return default;
        }
        return new CurrencyAmount(currency, one.Amount);
    })];
}
