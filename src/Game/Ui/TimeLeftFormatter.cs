using System.Text;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>Writes how much time is left. It is rounded up: a second or an hour that has begun counts in full.</summary>
public static class TimeLeftFormatter
{
    const float Hour = 3600, FewHours = 10 * Hour, Day = 24 * Hour, Longest = 99 * Day;   // seconds

    static readonly StringBuilder _text = new();

    public static bool IsDays(float seconds) => seconds >= Day;

    public static float Clamp(float seconds) => Math.Clamp(seconds, 0, Longest);

    /// <summary>
    /// A clock of minutes and seconds in the last hour, as 29:05. Longer times have units, so that nobody takes them for minutes:
    /// 1 h 30 min as long as an hour more or less matters, then whole hours, and whole days.
    /// </summary>
    public static string FormatClock(float seconds)
    {
        seconds = MathF.Ceiling(Clamp(seconds));
        if (IsDays(seconds))
            return FormatDays(seconds);
        if (seconds >= FewHours)
            return Text("core_time_format_hours", Up(seconds / Hour));
        return seconds >= Hour ? FormatDuration(seconds).TrimEnd() : TimeFormat.FormatMinutesSeconds((long)seconds);
    }

    public static string FormatDays(float seconds) => Texts.Get("UI", "Window/Widget/days", Up(seconds / Day));

    /// <summary>Hours and minutes in words, from a day on whole days; nothing when no time is left.</summary>
    public static string FormatDuration(float seconds)
    {
        if (seconds <= 0)
            return "";
        seconds = Clamp(seconds);
        if (IsDays(seconds))
            return Text("core_time_format_days", Up(seconds / Day));
        var (hours, minutes) = HoursAndMinutes(seconds);
        _text.Clear();
        if (hours > 0)
            _text.Append(Text("core_time_format_hours", hours)).Append(' ');
        if (minutes > 0)
            _text.Append(Text("core_time_format_minutes", minutes));
        return _text.ToString();
    }

    static (int Hours, int Minutes) HoursAndMinutes(float seconds) => Math.DivRem(Up(seconds / 60), 60);

    static int Up(float value) => (int)MathF.Ceiling(value);

    static string Text(string entry, int number) => Texts.Get("Common", entry, StringTools.NumToString((uint)number));
}
