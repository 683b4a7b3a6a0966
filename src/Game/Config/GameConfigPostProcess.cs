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

    /// <summary>Before the game starts, lets a developer also play a level that players do not have yet. The others of its kind come with it.</summary>
    public static void Include(LevelId level) => _isWhole |= level >= _firstUnplayed;
}
