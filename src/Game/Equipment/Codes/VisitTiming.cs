namespace Game.Equipment;

/// <summary>When in their visit guests go to a machine or a buffet.</summary>
public enum VisitTiming
{
    BeforeCheckIn = -1,
    BeforeTable = 0,
    AfterTable = 1,
}
