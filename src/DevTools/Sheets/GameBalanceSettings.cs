using Varnholt.AppModules;

namespace DevTools.Sheets;

/// <summary>Which tables are imported from where.</summary>
public sealed class GameBalanceSettings : SettingsRootNodeSingleton<GameBalanceSettings>
{
    public List<BaseGameBalanceImporter> Importers = [];

    /// <summary>The secret with which the tool signs in at the service. It comes from the environment and is never stored.</summary>
    public static string OAuthStr => Environment.GetEnvironmentVariable(SpreadsheetService.ClientVariable) ?? "";

    public override string NodeName => "Game Balance";
}
