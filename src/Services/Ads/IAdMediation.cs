namespace Services.Ads;

public enum AdNoticeKind
{
    /// <summary>The network is ready to load.</summary>
    Started,
    Loaded,
    LoadFailed,
    Displayed,
    DisplayFailed,

    /// <summary>The player has earned what the advertisement promised. This notice comes before <see cref="Hidden"/>.</summary>
    Rewarded,
    Hidden,
    Paid,
}

/// <summary>Something that an advertising network tells about one of its units.</summary>
public readonly record struct AdNotice(AdNoticeKind Kind, string Unit = "")
{
    public string Placement { get; init; } = "";

    /// <summary>Why nothing could be shown.</summary>
    public string Error { get; init; } = "";

    /// <summary>What the network calls the reward.</summary>
    public string Label { get; init; } = "";

    public int Amount { get; init; }

    /// <summary>Who showed the advertisement.</summary>
    public string Network { get; init; } = "";

    public string Format { get; init; } = "";

    public double Revenue { get; init; }
}

/// <summary>
/// An advertising network. It loads one advertisement for each unit, shows it when asked, and tells everything on the main thread.
/// </summary>
public interface IAdMediation
{
    event Action<AdNotice>? Noticed;

    /// <param name="mayUsePersonalData">True only when the player has agreed to it.</param>
    void Start(bool mayUsePersonalData);

    void Load(string unit);

    bool IsReady(string unit);

    void Show(string unit, string placement);

    void ShowDebugger();
}
