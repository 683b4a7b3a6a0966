using Engine;
using Varnholt.AppModules;
using Varnholt.CI.Settings;

namespace Varnholt.CI;

/// <summary>How the game is built for each platform. Only the tools that build it read this; players do not get it.</summary>
public sealed class ContinuousIntegrationSettings : SettingsRootNodeSingleton<ContinuousIntegrationSettings>
{
    /// <summary>A symbol for the compiler that follows a variable of the environment.</summary>
    [Authored]
    public sealed class DefineMappingEntry
    {
        public string Env = "", Define = "";
    }

    public static readonly IReadOnlyList<string> _availableCompressionValues = ["None", "LZ4", "LZ4HC"];

    /// <summary>Whether a symbol goes when its variable is not true. Else it stays as it is.</summary>
    public bool RemoveInactiveDefines;

    public List<DefineMappingEntry> Defines = [];

    [field: Authored] public string DefaultBuildCompression { get; private set; } = "None";
    [field: Authored] public string ContentBundleDirectory { get; private set; } = "content";
    [field: Authored] public bool BuildContentBundles { get; private set; }
    [field: Authored] public bool NameManifestAfterPlatform { get; private set; } = true;
    [field: Authored] public bool BuildRemoteContent { get; private set; }
    [field: Authored] public AndroidSettings Android { get; private set; } = new();
    [field: Authored] public iOSSettings iOS { get; private set; } = new();
    [field: Authored] public tvOSSettings tvOS { get; private set; } = new();
    [field: Authored] public StandaloneSettings Standalone { get; private set; } = new();
    [field: Authored] public SwitchSettings Switch { get; private set; } = new();

    public string KeystorePath => Android.KeystorePath;

    public string KeystoreAlias => Android.KeystoreAlias;

    public string RemoveDisabledDefinesHint =>
        "'Env variable' -> 'define' mapping\nIf (Env == true)\n  set define symbol \nElse\n  "
        + (RemoveInactiveDefines ? "remove define symbol" : "do nothing");

    public override string NodeName => "Continuous Integration";

    public override IReadOnlyList<IAppModuleNode?> SubNodes => [new VersionUtil(), Android, iOS, tvOS, Standalone, Switch];
}
