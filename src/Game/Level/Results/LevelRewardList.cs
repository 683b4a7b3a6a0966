namespace Game.Level;

/// <summary>What the player gets for a won level besides its money.</summary>
public sealed class LevelRewardList;
