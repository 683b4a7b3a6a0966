namespace Game.Config;

/// <summary>How the level of a dish follows from the levels of the two items that it is made of.</summary>
public enum LevelSelector
{
    Max = 0,
    Min = 1,
    Avg = 2,
    OnlyFirst = 3,
    OnlySecond = 4,
}
