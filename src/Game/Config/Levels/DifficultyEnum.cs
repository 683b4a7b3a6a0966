namespace Game.Config;

public enum DifficultyEnum
{
    Easy = 0,
    Hard = 1,
}
