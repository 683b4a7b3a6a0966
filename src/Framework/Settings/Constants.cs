/*
 * Holds fixed texts; as constants they are compiled into the code that uses them.
 */
namespace Varnholt.AppModules;

public static class Constants
{
    public const string Version = "v1.0.2";
    public const string MenuName = "Tools";
    public const string WindowMenuPath = "Tools/App Modules";
    public const string SettingsAssetResourcesPath = "Settings";
}
