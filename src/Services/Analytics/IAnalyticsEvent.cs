namespace Services.Analytics;

/// <summary>Something worth knowing that has happened in the game.</summary>
public interface IAnalyticsEvent
{
    string Name { get; }

    /// <summary>Only services that know this very event get it.</summary>
    bool IgnoreInDefaultBranch => false;

    /// <summary>Adds them to a list that the caller uses again and again, always in the same order.</summary>
    void GetParametersNonAlloc(List<EventParameter> parameters);
}
