using System.Linq;
using Engine;
using Game.Config;
using Game.Models;

namespace Tables;

/// <summary>Knows the names of all rewards from rewards.tsv, and reads cells that name rewards.</summary>
sealed class RewardNames
{
    readonly HashSet<string> _names;
    readonly HashSet<string> _lost;   // currencies that are only shown, for no save keeps them

    public RewardNames(Mistakes mistakes)
    {
        var table = Table.Read("rewards", mistakes);
        _names = [.. table.Rows.Select(row => row["alias"]).Where(alias => alias != "")];
        _lost = [.. table.Rows.Where(IsLost).Select(row => row["alias"])];
        if (_names.Count < table.Rows.Count(row => row.Has("alias")))
            table.ExpectUnique("alias");
        foreach (var currency in Enum.GetValues<CurrencyTypeEnum>())
            if (CurrencyModel.IsKept(currency) && !_names.Contains(currency.ToString()))
                mistakes.Add(table.File, 1, $"there is no line for {currency}, so its prices and prizes have no picture");
    }

    static bool IsLost(Row row) =>
        row["kind"] == "Currency" && Enum.TryParse<CurrencyTypeEnum>(row["alias"], out var currency) && !CurrencyModel.IsKept(currency);

    /// <summary>Reads the rewards of an event, which can be of any kind.</summary>
    public EventRewardPacket[] ForEvent(Row row, string column) => [.. row.Amounts(column).Select(one =>
    {
        if (!_names.Contains(one.Name))
            row.Report($"{column}: there is no reward \"{one.Name}\"{Nearest.Hint(one.Name, _names)}");
        else if (_lost.Contains(one.Name))
            row.ReportLost(column, one.Name);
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
        if (_lost.Contains(one.Name))
            row.ReportLost(column, one.Name);
        return new CurrencyAmount(currency, one.Amount);
    })];
}
