using Game.Models;

namespace Game.Config;

/// <summary>Leaves out what this version of the game does not play yet.</summary>
public static class GameConfigPostProcess
{
    static readonly LevelId _firstUnplayed = new(7, 1);

    public static void Apply(GameConfig config) => ((LevelsJDB.IWriteAccess)config.GameProfile.LevelsJDB).TrimLevels(_firstUnplayed);
}
