namespace Game.Config;

/// <summary>The weeks in which an event runs: all of them, or every other one.</summary>
public enum WeekParity
{
    All = 0,
    Odds = 1,
    Evens = 2,
}
