namespace Varnholt.Tools;

/// <summary>The settings of a named group of messages.</summary>
public sealed class LogGroupSettings
{
    public AlertLevel AlertLevel = AlertLevel.Notify;

    public CheckLevel CheckLevel = CheckLevel.Fail;

    /// <summary>The colour of the group as "#RRGGBBAA", for consoles that show colours; empty until the group is set up.</summary>
    public string HexColor = "";
}
