using Game.Config;

namespace Game.Level;

/// <summary>The numbers of a finished level that count in events such as races.</summary>
public readonly record struct LevelResultSummary(DifficultyEnum Difficulty, double Plates, double Likes, double Smiles)
{
    public static LevelResultSummary From(LevelResultState.LevelResult result) =>
        new(result.Difficulty, result.Stats.CleanedTables, result.Stats.Likes, result.Stats.Smiles);
}
