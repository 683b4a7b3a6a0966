namespace Game.Progression;

/// <summary>What the player has got a reward for. That decides how the reward is shown, and which chest it lies in.</summary>
public enum RewardSource
{
    Regular = 0,
    Golden = 1,
    BattleFirst = 10,
    BattleSecond = 11,
    BattleThird = 12,
    BattleOther = 13,
    PrizeFirst = 20,
    PrizeSecond = 21,
    PrizeThird = 22,
    PrizeOther = 23,
    RaceFirst = 30,
    RaceSecond = 31,
    RaceThird = 32,
    CollectableEvent = 100,
    LevelCompletion = 200,
    BattlepassCompletion = 300,
}

public static class RewardSourceKinds
{
    /// <summary>True when rewards of this source lie open over the screen.</summary>
    public static bool IsOverlaySource(this RewardSource source) =>
        source is RewardSource.CollectableEvent or RewardSource.LevelCompletion or RewardSource.BattlepassCompletion;

    /// <summary>True when rewards of this source come in a chest, even a single one.</summary>
    public static bool IsChestSource(this RewardSource source) => source is >= RewardSource.BattleFirst and <= RewardSource.PrizeOther;
}
