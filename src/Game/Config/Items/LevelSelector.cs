namespace Game.Config;

/// <summary>Which level a dish has that is made of two.</summary>
public enum LevelSelector
{
    Max = 0,
    Min = 1,
    Avg = 2,
    OnlyFirst = 3,
    OnlySecond = 4,
}
