namespace Game.Equipment;

/// <summary>The side to which somebody looks who stands or sits somewhere.</summary>
public enum FacingSide
{
    Left = 0,
    Right = 1,
}
