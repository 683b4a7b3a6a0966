namespace Game.Config;

/// <summary>
/// The advertisements that a player sees. NoAds spares him those between levels, and Premium also those that he would watch for a reward.
/// </summary>
public enum MonetizationPlan
{
    Free = 0,
    NoAds = 1,
    Premium = 2,
}
