namespace Game.Level;

/// <summary>Lets a lost level go on.</summary>
public sealed class SecondChanceController(GameSession session)
{
    const double BonusSeconds = 90;

    /// <summary>In this session.</summary>
    public int UsesCount { get; private set; }

    /// <summary>Gives the level more time and forgives what has broken it.</summary>
    public void Revive()
    {
        UsesCount++;
        session.AddBonusTime(BonusSeconds);
        session.ResetTargetsForSecondChance();
        session.ResetOutcome();
    }
}
