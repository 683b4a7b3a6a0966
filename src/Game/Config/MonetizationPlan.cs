namespace Game.Config;

/// <summary>The plan that the player has. NoAds spares him advertisements, Premium gives more on top.</summary>
public enum MonetizationPlan
{
    Free = 0,
    NoAds = 1,
    Premium = 2,
}
