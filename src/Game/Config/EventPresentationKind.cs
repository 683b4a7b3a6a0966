namespace Game.Config;

/// <summary>Which of the game's events is being shown to the player.</summary>
public enum EventPresentationKind
{
    Unknown = 0,
    Collectable = 1,
    WinStreak = 2,
    Battle = 3,
    Race = 4,
    EndlessTreasure = 5,
    OutfitShop = 6,
}
