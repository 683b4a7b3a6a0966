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

/// <summary>A value of the remote configuration. It is stored as a text, and read as the type that is needed.</summary>
public readonly record struct RemoteValue(string StringValue)
{
    /// <exception cref="FormatException">The value is no boolean.</exception>
    public bool BooleanValue => bool.Parse(StringValue);

    /// <exception cref="FormatException">The value is no whole number.</exception>
    public long LongValue => long.Parse(StringValue, CultureInfo.InvariantCulture);

    /// <exception cref="FormatException">The value is no number.</exception>
    public double DoubleValue => double.Parse(StringValue, NumberStyles.Float, CultureInfo.InvariantCulture);
}

/// <summary>Fetches values that can be changed after the game has been shipped. Fetched values count once they were activated.</summary>
public interface IRemoteConfigService
{
    /// <summary>Tells that there are newer values. The text says why they cannot be used; it is null when they can.</summary>
    event Action<string?>? ConfigUpdated;

    FetchStatus LastFetchStatus { get; }

    /// <summary>All activated values, and the defaults of the others.</summary>
    IReadOnlyDictionary<string, RemoteValue> AllValues { get; }

    Task<DependencyStatus> CheckAndFixDependenciesAsync();

    Task SetDefaultsAsync(IReadOnlyDictionary<string, object> defaults);

    /// <param name="cacheExpiration">Values that were fetched within this time are new enough.</param>
    Task FetchAsync(TimeSpan cacheExpiration);

    Task ActivateAsync();
}
