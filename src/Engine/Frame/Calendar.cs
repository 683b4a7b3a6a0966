namespace Engine;

/// <summary>
/// The date and the time of day. In a window it is the device's; in a game that is stepped or sped up it begins at
/// <see cref="Start"/> and follows the frames, so that a day of play is a day in a second as well. Nothing else may ask the device.
/// </summary>
public static class Calendar
{
    static readonly DateTime _usualStart = new(2030, 6, 3, 9, 0, 0, DateTimeKind.Utc);   // a Monday

    static Calendar() => GameLoop.OnReset(static () =>
    {
        Start = _usualStart;
        Zone = TimeZoneInfo.Utc;
    });

    /// <summary>The moment at which a game begins that does not run live, in universal time.</summary>
    public static DateTime Start { get; set; } = _usualStart;

    /// <summary>Where the player lives in a game that does not run live, so that it is the same on every computer.</summary>
    public static TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    public static DateTime UtcNow => Time.IsLive ? DeviceNow.ToUniversalTime() : Start + TimeSpan.FromSeconds(Time.BootSeconds);

    /// <summary>The present moment as the player's clock on the wall shows it.</summary>
    public static DateTime Now => ToWallClock(UtcNow);

    /// <summary>What the player's clock on the wall shows at a moment of universal time.</summary>
    public static DateTime ToWallClock(DateTime universal) =>
        TimeZoneInfo.ConvertTimeFromUtc(universal, Time.IsLive ? TimeZoneInfo.Local : Zone);

    /// <summary>The device's own time, for logs and reports, which are compared with the world outside; never for the game.</summary>
#pragma warning disable RS0030
    public static DateTime DeviceNow => DateTime.Now;
#pragma warning restore RS0030
}
