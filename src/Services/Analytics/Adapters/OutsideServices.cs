using System.Linq;
using Engine;

namespace Services.Analytics;

/// <summary>Finds out which advertisement has brought a player, and counts what he is worth.</summary>
public interface IAttributionService
{
    /// <param name="attributed">This is called on the main thread with the label of each new attribution.</param>
    void Start(string appToken, Action<string> attributed);

    void TrackEvent(string token);

    void TrackRevenue(string token, double revenue, string currency, string transactionId);

    /// <param name="revenue">In US dollars.</param>
    void TrackAdRevenue(double revenue, string network, string unit, string placement);
}

/// <summary>Shows the makers how the game is played.</summary>
public interface IProductAnalyticsService
{
    void Initialize(string apiKey);

    void SetUserId(string userId);

    void LogEvent(string name, IReadOnlyDictionary<string, object> parameters);

    void LogRevenue(string product, int quantity, double price);

    /// <param name="value">A text, a boolean or a number.</param>
    void SetUserProperty(string name, object value);

    /// <inheritdoc cref="SetUserProperty"/>
    void SetUserPropertyOnce(string name, object value);
}

/// <summary>Collects events for those who also serve remote variables.</summary>
public interface IAppAnalyticsService
{
    void SetCollectionEnabled(bool enabled);

    void LogEvent(string name, params AppAnalyticsParameter[] parameters);

    void SetUserProperty(string name, string value);
}

/// <summary>
/// Stands in for the services of other makers, which do not exist on computers: it writes into the log what they would be told, but
/// neither who the player is nor which purchase it was.
/// </summary>
public sealed class ServiceJournal : IAttributionService, IProductAnalyticsService, IAppAnalyticsService
{
    void IAttributionService.Start(string appToken, Action<string> attributed) => Note($"attribution starts");

    void IAttributionService.TrackEvent(string token) => Note($"attribution: {token}");

    void IAttributionService.TrackRevenue(string token, double revenue, string currency, string transactionId) =>
        Note($"attribution: {revenue} {currency}");

    void IAttributionService.TrackAdRevenue(double revenue, string network, string unit, string placement) =>
        Note($"attribution: {revenue} USD of {network}, {placement}");

    void IProductAnalyticsService.Initialize(string apiKey) => Note($"product analytics start");

    void IProductAnalyticsService.SetUserId(string userId) => Note($"product analytics: the player has an account");

    void IProductAnalyticsService.LogEvent(string name, IReadOnlyDictionary<string, object> parameters) =>
        Note($"product analytics: {name} {string.Join(", ", parameters.Keys)}");

    void IProductAnalyticsService.LogRevenue(string product, int quantity, double price) =>
        Note($"product analytics: {quantity} {product} for {price} EUR");

    void IProductAnalyticsService.SetUserProperty(string name, object value) => Note($"product analytics: {name} = {value}");

    void IProductAnalyticsService.SetUserPropertyOnce(string name, object value) => Note($"product analytics: {name} = {value}, for ever");

    void IAppAnalyticsService.SetCollectionEnabled(bool enabled) => Note($"app analytics {(enabled ? "start" : "end")}");

    void IAppAnalyticsService.LogEvent(string name, params AppAnalyticsParameter[] parameters) =>
        Note($"app analytics: {name} {string.Join(", ", parameters.Select(static parameter => parameter.Name))}");

    void IAppAnalyticsService.SetUserProperty(string name, string value) => Note($"app analytics: {name} = {value}");

    static void Note(FormattableString what) => Log.Message("[Analytics] " + FormattableString.Invariant(what));
}
