using Engine;

namespace Varnholt.AppModules.Settings.Application;

/// <summary>What this build of the game is, and where its maker and its rules are found.</summary>
public sealed class ApplicationSettings : SettingsRootNodeSingleton<ApplicationSettings>
{
    /// <summary>As the player reads it.</summary>
    [field: Authored] public string Version { get; private set; } = "";

    /// <summary>Grows with every build.</summary>
    [field: Authored] public int BuildNumber { get; private set; }

    [field: Authored] public PolicySettings? Policy { get; private set; }

    [field: Authored] public bool Discover { get; private set; } = true;

    [field: Authored] AndroidSettings? Android { get; set; }

    [field: Authored] iOSSettings? iOS { get; set; }

    public bool ShowDiscoverWarning => !Discover;

    public string DeveloperPage => Android?.DeveloperPage ?? "";

    public string StoreIdentifier => Android?.StoreIdentifier ?? "";

    public override IReadOnlyList<IAppModuleNode?> SubNodes => [Android, iOS, Policy];

    /// <summary>Crash reports name the version as well.</summary>
    protected override void OnLoad()
    {
        base.OnLoad();
        App.Version = Version;
    }
}
