namespace Game.Equipment;

/// <summary>The desks that there are. One receives guests, one says goodbye, and one does both.</summary>
public enum ReceptionKind
{
    ReceptionInOut = 0,
    ReceptionIn = 1,
    ReceptionOut = 2,
}
