using Game.Config;
using Game.Level;

namespace Game.Events;

/// <summary>What a won level is worth in an event, for the player and for those who play against him.</summary>
public static class CompetitivePointsRule
{
    public static double GetPoints(in LevelResultSummary summary, CompetitiveEventKind kind) =>
        GetPoints(summary, kind, easyMultiplier: 1, hardMultiplier: 1);

    /// <summary>The multipliers are the points for the victory itself, where victories count.</summary>
    public static double GetPoints(in LevelResultSummary summary, CompetitiveEventKind kind, int easyMultiplier, int hardMultiplier) =>
        kind switch
        {
            CompetitiveEventKind.Victories => summary.Difficulty == DifficultyEnum.Hard ? hardMultiplier : easyMultiplier,
            CompetitiveEventKind.Likes => summary.Likes,
            CompetitiveEventKind.Smiles => summary.Smiles,
            CompetitiveEventKind.Plates => summary.Plates,
            _ => 0,
        };
}
