namespace Game.Equipment;

/// <summary>The tables that there are, with one seat or with two.</summary>
public enum TableKind
{
    TableSingle1 = 0,
    TableSingle2 = 1,
    TableSingle3 = 2,
    TableSingle4 = 3,
    TableSingle5 = 4,
    TableDouble1 = 5,
    TableDouble2 = 6,
    TableDouble3 = 7,
    TableDouble4 = 8,
    TableDouble5 = 9,
}
