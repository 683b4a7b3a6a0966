namespace Game.Boosts;

/// <summary>When the player may use a boost.</summary>
public enum BoostStage
{
    None = 0,
    LevelStart = 1,
    InGame = 2,
}
