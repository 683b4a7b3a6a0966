namespace Game.Equipment;

/// <summary>The toilet as lessons and boosts use it.</summary>
public interface IToiletStation;
