namespace Game.Config;

/// <summary>How many films the player sees; each plan includes the ones before it.</summary>
public enum MonetizationPlan
{
    Free = 0,
    NoAds = 1,
    Premium = 2,
}
