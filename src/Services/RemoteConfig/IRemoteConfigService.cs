using System.Globalization;

namespace Services.RemoteConfig;

public enum DependencyStatus
{
    Available = 0,
    Unavailable = 1,
}

public enum FetchStatus
{
    Success = 0,
    Failure = 1,
    Pending = 2,
}

/// <summary>A value from afar, which becomes what its reader needs.</summary>
public readonly record struct RemoteValue(string StringValue)
{
    /// <exception cref="FormatException">It is no boolean.</exception>
    public bool BooleanValue => bool.Parse(StringValue);

    /// <exception cref="FormatException">It is no whole number.</exception>
    public long LongValue => long.Parse(StringValue, CultureInfo.InvariantCulture);

    /// <exception cref="FormatException">It is no number.</exception>
    public double DoubleValue => double.Parse(StringValue, NumberStyles.Float, CultureInfo.InvariantCulture);
}

/// <summary>Has values that can be changed while the game is with its players. What was fetched counts once it was activated.</summary>
public interface IRemoteConfigService
{
    /// <summary>There are newer values. With a text, they are of no use, and it says why.</summary>
    event Action<string?>? ConfigUpdated;

    FetchStatus LastFetchStatus { get; }

    /// <summary>Where there is none from afar, the default.</summary>
    IReadOnlyDictionary<string, RemoteValue> AllValues { get; }

    Task<DependencyStatus> CheckAndFixDependenciesAsync();

    Task SetDefaultsAsync(IReadOnlyDictionary<string, object> defaults);

    /// <param name="cacheExpiration">What was fetched within this time is new enough.</param>
    Task FetchAsync(TimeSpan cacheExpiration);

    Task ActivateAsync();
}
