namespace Game.Equipment;

/// <summary>What has been served at a table, which decides what its dirt looks like.</summary>
[Flags]
public enum DirtKind
{
    None = 0,
    Drink = 1,
    Food = 2,
}
