namespace Services.Ads;

/// <summary>What one advertisement has brought in.</summary>
/// <param name="Platform">Who reports the revenue.</param>
/// <param name="Network">Who showed the advertisement.</param>
/// <param name="Revenue">In US dollars.</param>
/// <param name="Interstitial">The advertisement came between two levels, and not for a reward.</param>
public readonly record struct AdRevenue(
    AdsNetworkEnum Platform, string Network, string UnitName, string Placement, string Format, double Revenue, bool Interstitial);
