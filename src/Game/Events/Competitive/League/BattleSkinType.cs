namespace Game.Events;

/// <summary>The looks of the league, one for each thing that it counts. The events of the configuration have the same names.</summary>
public enum BattleSkinType
{
    BattleVictories = 0,
    BattleSmiles = 1,
}
