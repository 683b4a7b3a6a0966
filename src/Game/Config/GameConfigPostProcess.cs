using Engine;
using Game.Models;

namespace Game.Config;

/// <summary>Leaves out what this version of the game does not play yet.</summary>
public static class GameConfigPostProcess
{
    static readonly LevelId _firstUnplayed = new(7, 1);
    static bool _isWhole;

    static GameConfigPostProcess() => GameLoop.OnReset(static () => _isWhole = false);

    public static void Apply(GameConfig config)
    {
        if (!_isWhole)
            ((LevelsJDB.IWriteAccess)config.GameProfile.LevelsJDB).TrimLevels(_firstUnplayed);
    }

    /// <summary>
    /// Lets a developer play a level that players do not have yet, and with it all others like that. Call it before the game starts.
    /// </summary>
    public static void Include(LevelId level) => _isWhole |= level >= _firstUnplayed;
}
