using Engine;

namespace Varnholt.AppModules.Settings.Application;

/// <summary>The version of this build, and the pages of its maker.</summary>
public sealed class ApplicationSettings : SettingsRootNodeSingleton<ApplicationSettings>
{
    /// <summary>The version that the player reads.</summary>
    [field: Authored] public string Version { get; private set; } = "";

    /// <summary>A number that grows with every build.</summary>
    [field: Authored] public int BuildNumber { get; private set; }

    [field: Authored] public PolicySettings? Policy { get; private set; }

    [field: Authored] public bool Discover { get; private set; } = true;

    [field: Authored] AndroidSettings? Android { get; set; }

    [field: Authored] iOSSettings? iOS { get; set; }

    public bool ShowDiscoverWarning => !Discover;

    public string DeveloperPage => Android?.DeveloperPage ?? "";

    public string StoreIdentifier => Android?.StoreIdentifier ?? "";

    public override IReadOnlyList<IAppModuleNode?> SubNodes => [Android, iOS, Policy];

    protected override void OnLoad()
    {
        base.OnLoad();
        App.Version = Version;   // crash reports name it
    }
}
