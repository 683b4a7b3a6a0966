namespace Game.Equipment;

/// <summary>The machines that guests visit by themselves. A photo corner works like one.</summary>
public enum VendingKind
{
    Vending1 = 0,
    Vending2 = 1,
    Vending3 = 2,
    Photo1 = 3,
    Photo2 = 4,
    Photo3 = 5,
}
