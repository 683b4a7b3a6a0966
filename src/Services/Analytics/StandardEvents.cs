/*
 * Turns happenings in the game into a name and an ordered list of typed parameters. Code that
 * knows a class can read its properties, and code that does not can collect the list through
 * IAnalyticsEvent. GetParametersNonAlloc appends to the caller's list and never clears it, so a
 * list used for two events has to be emptied in between. None of the classes overrides
 * IgnoreInDefaultBranch, so it is false for all of them and can be read only through the
 * interface.
 */
using static Services.Analytics.EventParameter;

namespace Services.Analytics;

/// <summary>Any event that no service treats in a way of its own.</summary>
public sealed class CustomEvent(string name, params IReadOnlyList<EventParameter> parameters) : IAnalyticsEvent
{
    public string Name { get; } = name;

    /// <summary>
    /// Reads the list given to the constructor at each call and keeps no copy, so a caller that
    /// passes its own list and changes it later changes this event too.
    /// </summary>
    public void GetParametersNonAlloc(List<EventParameter> all) => all.AddRange(parameters);
}

/// <param name="levelId">Levels are counted through all restaurants, from 1.</param>
public sealed class LevelBeginEvent(int levelId, int attempt) : IAnalyticsEvent
{
    public string Name => "level_begin";

    /// <summary>
    /// May be replaced until the parameters are collected, because the list is built from the
    /// property at each call. The setter takes a whole EventParameter, so a replacement has to
    /// bring the name "level_id" and the type Int along.
    /// </summary>
    public EventParameter LevelId { get; set; } = CreateInt("level_id", levelId);
    public EventParameter Attempt { get; set; } = CreateInt("attempt", attempt);

    public void GetParametersNonAlloc(List<EventParameter> all) => all.AddRange([LevelId, Attempt]);
}

/// <inheritdoc cref="LevelBeginEvent"/>
public sealed class LevelEndEvent(int levelId, int attempt, bool levelCompleted, int boostersUsed, int continuationUsed) : IAnalyticsEvent
{
    public string Name => "level_end";

    public EventParameter LevelId { get; set; } = CreateInt("level_id", levelId);
    public EventParameter Attempt { get; set; } = CreateInt("attempt", attempt);
    /// <summary>
    /// Goes out under the name "win", with LongValue 1 for a completed level and 0 for a lost one.
    /// </summary>
    public EventParameter LevelCompleted { get; set; } = CreateBool("win", levelCompleted);
    public EventParameter BoostersUsed { get; set; } = CreateInt("boosters_used", boostersUsed);
    public EventParameter ContinuationUsed { get; set; } = CreateInt("continuation_used", continuationUsed);

    public void GetParametersNonAlloc(List<EventParameter> all) =>
        all.AddRange([LevelId, Attempt, LevelCompleted, BoostersUsed, ContinuationUsed]);
}

/// <inheritdoc cref="LevelBeginEvent"/>
public sealed class LevelUpEvent(int levelId) : IAnalyticsEvent
{
    public string Name => "level_up";

    /// <summary>
    /// Has the same "level_id" as the begin and end events, but no setter: the value is fixed once
    /// the event exists.
    /// </summary>
    public EventParameter LevelParameter { get; } = CreateInt("level_id", levelId);

    public void GetParametersNonAlloc(List<EventParameter> all) => all.Add(LevelParameter);
}

/// <summary>The player has bought something for money.</summary>
public sealed class PaymentEvent(int levelId, bool wasLevelEntered, string transactionId, string orderId, string product, decimal revenue,
    double normalizedEurPrice, string currency, string receipt) : IAnalyticsEvent
{
    public string Name => "payment";

    public EventParameter LevelId { get; } = CreateInt("level_id", levelId);
    public EventParameter WasLevelEntered { get; } = CreateBool("level_entered", wasLevelEntered);
    /// <summary>
    /// The constructor takes transactionId, orderId and product side by side as texts, so swapped
    /// arguments still compile.
    /// </summary>
    public EventParameter TransactionId { get; } = CreateString("transaction_id", transactionId);
    public EventParameter OrderId { get; } = CreateString("order_id", orderId);
    public EventParameter Product { get; } = CreateString("product", product);
    public EventParameter CurrencyCode { get; } = CreateString("currency", currency);
    /// <summary>
    /// EventParameter has no decimal, so the amount becomes the nearest double; 19.99 is then no
    /// longer exact, and sums of many such values can drift.
    /// </summary>
    public EventParameter Revenue { get; } = CreateDouble("revenue", (double)revenue);
    public EventParameter EurRevenue { get; } = CreateDouble("normalized_eur_revenue", normalizedEurPrice);
    public EventParameter Quantity { get; } = CreateLong("quantity", 1);

    /// <summary>Proves the purchase. Only the game's own collection gets it, because it can check it.</summary>
    public EventParameter Receipt { get; } = CreateString("receipt", receipt);

    /// <summary>
    /// Leaves Receipt out, so readers of the general list never see it; whoever needs it must know
    /// PaymentEvent and read the property. Adding it here would hand it to all of them.
    /// </summary>
    public void GetParametersNonAlloc(List<EventParameter> all) =>
        all.AddRange([LevelId, WasLevelEntered, TransactionId, OrderId, Product, CurrencyCode, Revenue, EurRevenue, Quantity]);
}

/// <summary>The player has bought something for money; told in euros, wherever he paid.</summary>
public sealed class NormalizedPaymentEvent(string product, double eurRevenue) : IAnalyticsEvent
{
    public string Name => "normalized_payment";

    public EventParameter Product { get; } = CreateString("product", product);
    /// <summary>
    /// Named "eur_revenue" here but "normalized_eur_revenue" in PaymentEvent, which matters to code
    /// that looks parameters up by name.
    /// </summary>
    public EventParameter EurRevenue { get; } = CreateDouble("eur_revenue", eurRevenue);

    public void GetParametersNonAlloc(List<EventParameter> all) => all.AddRange([Product, EurRevenue]);
}

/// <summary>An advertisement has brought the maker something.</summary>
public sealed class AdRevenueEvent(int levelId, AdRevenueEvent.PlatformEnum platform, string networkName, string unitName,
    string placement, string adFormat, double revenueUsd, bool interstitial) : IAnalyticsEvent
{
    public enum PlatformEnum
    {
        Unknown = 0,
        Mediation = 1,
    }

    public string Name => "ad_revenue";

    /// <summary>
    /// Is no EventParameter and is missing from the list below, so only code that knows
    /// AdRevenueEvent can tell the platform.
    /// </summary>
    public PlatformEnum Platform { get; } = platform;

    public EventParameter LevelId { get; } = CreateInt("level_id", levelId);
    public EventParameter NetworkName { get; } = CreateString("source", networkName);
    public EventParameter Placement { get; } = CreateString("placement", placement);
    public EventParameter UnitName { get; } = CreateString("unit_name", unitName);
    public EventParameter AdFormat { get; } = CreateString("format", adFormat);
    public EventParameter RevenueUsd { get; } = CreateDouble("revenue", revenueUsd);
    public EventParameter Interstitial { get; } = CreateBool("interstitial", interstitial);

    /// <summary>
    /// Placement comes before UnitName here, while the constructor takes unitName first; both are
    /// texts, so the compiler does not notice a mix-up.
    /// </summary>
    public void GetParametersNonAlloc(List<EventParameter> all) =>
        all.AddRange([LevelId, NetworkName, Placement, UnitName, AdFormat, RevenueUsd, Interstitial]);
}

public sealed class RewardedVideoEvent(string placement) : IAnalyticsEvent
{
    public string Name => "rewarded_video";

    public EventParameter Placement { get; } = CreateString("placement", placement);

    public void GetParametersNonAlloc(List<EventParameter> all) => all.Add(Placement);
}

/// <param name="step">The place of the lesson among all of them.</param>
/// <param name="continuousStep">How far the player is in it.</param>
public sealed class TutorialStepEvent(long step, long continuousStep, string stepName) : IAnalyticsEvent
{
    public string Name => "tutorial_step";

    /// <summary>
    /// Builds the parameters anew at each call from the constructor's arguments. No property
    /// exposes them, so even code that knows this class has to go through the list.
    /// </summary>
    public void GetParametersNonAlloc(List<EventParameter> all) =>
        all.AddRange([CreateLong("step", step), CreateLong("continuous_step", continuousStep), CreateString("step_name", stepName)]);
}

/// <summary>A fault in the game.</summary>
public sealed class ErrorMessageEvent(string logString, string stackTrace, string logType) : IAnalyticsEvent
{
    public string Name => "error_message";

    public EventParameter LogType { get; } = CreateString("log_type", logType);
    public EventParameter LogString { get; } = CreateString("log_string", logString);
    public EventParameter StackTrace { get; } = CreateString("stack_trace", stackTrace);

    /// <summary>
    /// The type leads the list although the constructor takes it last.
    /// </summary>
    public void GetParametersNonAlloc(List<EventParameter> all) => all.AddRange([LogType, LogString, StackTrace]);
}
