namespace Varnholt.Tools;

/// <summary>What one named group of messages writes.</summary>
public sealed class LogGroupSettings
{
    public AlertLevel AlertLevel = AlertLevel.Notify;

    public CheckLevel CheckLevel = CheckLevel.Fail;

    /// <summary>"#RRGGBBAA" for consoles that show colours; empty until the group is set up.</summary>
    public string HexColor = "";
}
