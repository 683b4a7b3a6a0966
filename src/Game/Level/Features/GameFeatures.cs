namespace Game.Level;

/// <summary>Which parts of the game are switched off right now, and by whom.</summary>
public sealed class GameFeatures : FeatureLocks<GameFeature>;
