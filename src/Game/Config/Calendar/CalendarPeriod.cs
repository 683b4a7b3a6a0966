namespace Game.Config;

/// <summary>How an event comes again: in some weeks of a cycle of four, or once a month.</summary>
public enum CalendarPeriod
{
    Custom = 0,
    Month = 1,
}
