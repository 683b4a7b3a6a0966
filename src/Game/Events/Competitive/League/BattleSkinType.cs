namespace Game.Events;

/// <summary>How the league looks, by what it counts. The events of the configuration have the same names.</summary>
public enum BattleSkinType
{
    BattleVictories = 0,
    BattleSmiles = 1,
}
