namespace Game.Shop;

/// <summary>How something is paid for.</summary>
public enum PriceKind
{
    Unknown = 0,
    Currency = 1,
    InAppProduct = 2,
    RewardedAd = 3,
    Free = 4,
}
