using System.IO;
using System.Linq;
using System.Xml.Linq;
using Game.Config;
using Game.Models;

namespace Tables;

/// <summary>Makes content out of the tables that are no part of the document: rewards.tsv, gifts.tsv and opponent-names.tsv.</summary>
sealed class GiftTables(string folder, Mistakes mistakes)
{
    public void Write()
    {
        Save("rewards", "RewardsDB", new XElement("DB", Table.Read("rewards", mistakes).Rows.Select(MakeReward)));
        var opponents = Table.Read("opponent-names", mistakes).Rows.Select(MakeOpponent);
        Save("opponents", "TournamentOpponentViewsDB", new XElement("Views", opponents));
        var gifts = Table.Read("gifts", mistakes).Rows.ToLookup(row => row["id"]);
        foreach (var stray in gifts.Where(g => g.Key is not ("DailyPresent" or "Thought")))
            stray.First().Report($"nobody gives \"{stray.Key}\"");
        if (gifts["DailyPresent"].FirstOrDefault() is { } daily)
        {
            Save("daily-present", "DailyBonusConfig",
                new XAttribute("currency", daily.Currency("currency")),
                new XAttribute("amount", daily.Int("amount_min", 1)),
                new XAttribute("cooldownInSeconds", daily.Int("cooldown_s", 1)));
        }
        Save("thoughts", "ThinkingBubblesConfig", new XElement("RewardVariants", gifts["Thought"].Select(MakeThought)));
    }

    static XElement MakeReward(Row row)
    {
        var kind = row.Words("kind");
        var element = new XElement(kind.FirstOrDefault() switch
        {
            "Currency" => "CurrencyRewardConfig",
            "GoldenTicket" => "GoldenTicketRewardConfig",
            "PiggyBank" => "PiggyBankRewardConfig",
            "Plan" => "MonetizationPlanRewardConfig",
            "MaxLives" => "MaxLivesRewardEffectConfig",
            var other => Wrong(row, other),
        });
        var name = row.Has("alias") ? row["alias"] : kind.FirstOrDefault() ?? "";
        element.Add(
            new XAttribute("name", name),
            new XAttribute("id", name),
            new XAttribute("alias", row["alias"]),
            new XAttribute("icon", row.Picture("icon")),
            new XAttribute("importantReward", row.YesOrNo("shine")));
        if (row.Has("text"))
            element.Add(new XAttribute(kind is ["MaxLives", ..] ? "localizedDescription" : "localizedName", row.Text("text")));
        if (kind is ["Currency", ..])
        {
            var currency = row.Name<CurrencyTypeEnum>("alias");
            if ((int)currency != row.Int("number"))
                row.Report($"{currency} has the number {(int)currency}, not {row["number"]}");
            element.Add(new XAttribute("currencyType", currency));
        }
        if (kind is ["Plan", var plan])
        {
            if (!Enum.TryParse<MonetizationPlan>(plan, out _))
                row.Report($"kind: there is no plan \"{plan}\"");
            element.Add(new XAttribute("plan", plan));
        }
        if (kind is ["MaxLives", var lives])
            element.Add(new XAttribute("additionalLives", lives));
        return element;
    }

    static string Wrong(Row row, string? kind)
    {
        row.Report($"kind: there is no kind of reward \"{kind}\"");
        return "CurrencyRewardConfig";
    }

    static XElement MakeOpponent(Row row)
    {
        var look = row.Name<Game.Config.ClientViewType>("look");
        return new("View", new XAttribute("name", row["name"]), new XAttribute("avatar", $"avatars/{look}"));
    }

    static XElement MakeThought(Row row)
    {
        var amount = row.Range("amount_min", "amount_max");
        return new("RewardConfig",
            new XAttribute("currency", row.Currency("currency")),
            new XAttribute("weight", row.Int("weight", 1)),
            new XAttribute("amount", $"{amount.min}-{amount.max + 1}"));   // the game draws a number below the upper end
    }

    void Save(string name, string root, params object[] content) =>
        File.WriteAllText(Path.Combine(folder, name + ".xml"), new XElement(root, content).ToString());
}
