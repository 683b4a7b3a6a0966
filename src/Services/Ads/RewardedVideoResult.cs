namespace Services.Ads;

public enum RewardedVideoResultEnum
{
    Success = 0,

    /// <summary>Closed before its end.</summary>
    Cancelled = 1,
    Error = 2,
}

/// <summary>How a film that is watched for a reward came out.</summary>
/// <param name="Error">Only when it failed.</param>
/// <param name="Currency">What the network calls the reward; the game gives its own.</param>
/// <param name="Placement">For what it was shown.</param>
public sealed record RewardedVideoResult(RewardedVideoResultEnum Result, string? Error, string Currency, int Amount, string Placement)
{
    public bool IsSuccess => Result == RewardedVideoResultEnum.Success;

    public static RewardedVideoResult Success(string placement) => Success("", 1, placement);

    public static RewardedVideoResult Success(string currency, int amount, string placement) => new(RewardedVideoResultEnum.Success, null, currency, amount, placement);

    public static RewardedVideoResult Cancelled(string placement) => new(RewardedVideoResultEnum.Cancelled, null, "", 0, placement);

    public static RewardedVideoResult Failed(string error, string placement) => new(RewardedVideoResultEnum.Error, error, "", 0, placement);
}
