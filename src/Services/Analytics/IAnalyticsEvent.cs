namespace Services.Analytics;

/// <summary>Something worth knowing that has happened in the game.</summary>
public interface IAnalyticsEvent
{
    string Name { get; }

    /// <summary>True when only services that know this very event may get it.</summary>
    bool IgnoreInDefaultBranch => false;

    /// <summary>Adds the event's parameters, always in the same order, to a list that the caller uses again and again.</summary>
    void GetParametersNonAlloc(List<EventParameter> parameters);
}
