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

/// <summary>Who shows advertisements, and under which names he knows ours.</summary>
public sealed class AdsSettings : SettingsRootNodeSingleton<AdsSettings>
{
    [field: Authored] public AdsNetworkEnum Network { get; private set; } = AdsNetworkEnum.Mediation;

    [field: Authored] public MediationPlatformSettings? Mediation { get; private set; }

    [field: Authored] public PlaceholderAdSettings? Placeholder { get; private set; }

    public override IReadOnlyList<IAppModuleNode?> SubNodes => [Mediation, Placeholder];
}

/// <summary>The units of a network. Without a name nothing of that kind is shown.</summary>
public sealed class MediationPlatformSettings : SettingsPart
{
    [field: Authored] public string SdkKey { get; private set; } = "";

    [field: Authored] public string RewardedUnitId { get; private set; } = "";

    [field: Authored] public string InterstitialUnitId { get; private set; } = "";

    public override string NodeName => "Mediation";
}

/// <summary>How what takes the place of a network behaves.</summary>
public sealed class PlaceholderAdSettings : SettingsPart
{
    [field: Authored] public float FilmSeconds { get; private set; } = 5;

    /// <summary>Until the next one is ready.</summary>
    [field: Authored] public float LoadSeconds { get; private set; } = 5;

    /// <summary>How many of them cannot be loaded, from 0 to 1. For those who want to see what the game makes of it.</summary>
    [field: Authored] public float LoadFailures { get; private set; }

    /// <summary>How many of those that are ready cannot be shown.</summary>
    [field: Authored] public float ShowFailures { get; private set; }

    public override string NodeName => "Placeholder";
}
