namespace Game.Equipment;

/// <summary>The tables as lessons and boosts use them.</summary>
public interface ITableStation;
