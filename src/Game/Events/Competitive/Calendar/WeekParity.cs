namespace Game.Events;

/// <summary>Which weeks an event takes that comes every week or every other one.</summary>
public enum WeekParity
{
    All = 0,
    Odds = 1,
    Evens = 2,
}
