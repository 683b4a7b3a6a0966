namespace Game.Level;

/// <summary>Knows which parts of the game are switched off right now, and by whom.</summary>
public sealed class GameFeatures : FeatureLocks<GameFeature>;
