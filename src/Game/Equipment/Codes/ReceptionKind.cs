namespace Game.Equipment;

/// <summary>Which of the reception desks. One receives guests, one says goodbye, and one does both.</summary>
public enum ReceptionKind
{
    ReceptionInOut = 0,
    ReceptionIn = 1,
    ReceptionOut = 2,
}
