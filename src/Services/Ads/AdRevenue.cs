namespace Services.Ads;

/// <summary>What one advertisement has brought in.</summary>
/// <param name="Platform">Who reports it.</param>
/// <param name="Network">Who showed it.</param>
/// <param name="Interstitial">It came between two things, and not for a reward.</param>
public readonly record struct AdRevenue(AdsNetworkEnum Platform, string Network, string UnitName, string Placement, string Format, double Revenue, bool Interstitial);
