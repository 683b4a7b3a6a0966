using Engine;
using Varnholt.AppModules;
using Varnholt.AppModules.Settings.Application;

namespace Services.Ads;

public enum AdsNetworkEnum
{
    /// <summary>Not supported.</summary>
    AltMediation = 0,
    Mediation = 1,
}

/// <summary>Which network shows advertisements, and by which names it knows the places for them in this game.</summary>
public sealed class AdsSettings : SettingsRootNodeSingleton<AdsSettings>
{
    [field: Authored] public AdsNetworkEnum Network { get; private set; } = AdsNetworkEnum.Mediation;

    [field: Authored] public MediationPlatformSettings? Mediation { get; private set; }

    [field: Authored] public PlaceholderAdSettings? Placeholder { get; private set; }

    public override IReadOnlyList<IAppModuleNode?> SubNodes => [Mediation, Placeholder];
}

/// <summary>The names of this game at an advertising network. A unit without a name shows nothing.</summary>
public sealed class MediationPlatformSettings : SettingsPart
{
    [field: Authored] public string SdkKey { get; private set; } = "";

    [field: Authored] public string RewardedUnitId { get; private set; } = "";

    [field: Authored] public string InterstitialUnitId { get; private set; } = "";

    public override string NodeName => "Mediation";
}

/// <summary>How the sign with a clock behaves that stands in for a network.</summary>
public sealed class PlaceholderAdSettings : SettingsPart
{
    /// <summary>How long an advertisement lasts.</summary>
    [field: Authored] public float FilmSeconds { get; private set; } = 5;

    /// <summary>Seconds until the next advertisement is ready.</summary>
    [field: Authored] public float LoadSeconds { get; private set; } = 5;

    /// <summary>
    /// The share of advertisements that cannot be loaded, from 0 to 1. Developers see with it what the game makes of that.
    /// </summary>
    [field: Authored] public float LoadFailures { get; private set; }

    /// <summary>The share of advertisements that are ready but cannot be shown, from 0 to 1.</summary>
    [field: Authored] public float ShowFailures { get; private set; }

    public override string NodeName => "Placeholder";
}
