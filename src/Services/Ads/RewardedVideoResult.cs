namespace Services.Ads;

public enum RewardedVideoResultEnum
{
    Success = 0,

    /// <summary>The player has closed the advertisement before its end.</summary>
    Cancelled = 1,
    Error = 2,
}

/// <summary>How an advertisement that was watched for a reward came out.</summary>
/// <param name="Error">Why it failed, if it did.</param>
/// <param name="Currency">What the network calls the reward; the game gives its own.</param>
/// <param name="Placement">What the player gets the reward for.</param>
public sealed record RewardedVideoResult(RewardedVideoResultEnum Result, string? Error, string Currency, int Amount, string Placement)
{
    public bool IsSuccess => Result == RewardedVideoResultEnum.Success;

    public static RewardedVideoResult Success(string placement) => Success("", 1, placement);

    public static RewardedVideoResult Success(string currency, int amount, string placement) =>
        new(RewardedVideoResultEnum.Success, null, currency, amount, placement);

    public static RewardedVideoResult Cancelled(string placement) => new(RewardedVideoResultEnum.Cancelled, null, "", 0, placement);

    public static RewardedVideoResult Failed(string error, string placement) => new(RewardedVideoResultEnum.Error, error, "", 0, placement);
}
