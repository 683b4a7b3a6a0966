using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Writes lengths of time and large numbers. Only the main thread may use it, because all methods share one builder.</summary>
public static partial class TimeFormat
{
    const string NoMinutes = "--:--";
    const string NoSeconds = "--.--";
    const string NoMillis = "--:--.---";

    static readonly StringBuilder _builder = new(15);
    static readonly NumberFormatInfo _groups = new() { NumberGroupSeparator = " ", NumberGroupSizes = [3] };

    /// <summary>"01:05"</summary>
    public static string FormatMinutesSeconds(float? seconds) => seconds is { } known ? FormatMinutesSeconds((long)known) : NoMinutes;

    /// <inheritdoc cref="FormatMinutesSeconds(float?)"/>
    public static string FormatMinutesSeconds(long seconds) => Write(Two(seconds / 60), ":", Two(seconds % 60));

    /// <summary>"02:15" for two and a quarter hours.</summary>
    public static string FormatHoursMinutesClock(float seconds)
    {
        var whole = (long)seconds;
        return Write(Two(whole / 3600), ":", Two(whole / 60 % 60));
    }

    /// <summary>"02:15:00"</summary>
    public static string FormatHoursMinutesSeconds(float seconds)
    {
        var whole = (long)seconds;
        return Write(Two(whole / 3600), ":", Two(whole / 60 % 60), ":", Two(whole % 60));
    }

    /// <summary>"07.45"</summary>
    public static string FormatSecondsHundredths(float? seconds)
    {
        if (seconds is not { } known)
            return NoSeconds;
        var whole = (long)known;
        return Write(Two(whole), ".", Two((long)MathF.Floor((known - whole) * 100)));
    }

    /// <summary>"01:02.500"</summary>
    public static string FormatMinutesSecondsMillis(float? seconds)
    {
        if (seconds is not { } known)
            return NoMillis;
        var minutes = MathF.Floor(known / 60);
        var whole = MathF.Floor(known - 60 * minutes);
        return Write(Two((long)minutes), ":", Two((long)whole), ".", Three((long)MathF.Floor((known - 60 * minutes - whole) * 1000)));
    }

    /// <summary>"01:02:03.250", without the hours when there are none.</summary>
    public static string FormatHoursMinutesSecondsMillis(float? seconds)
    {
        if (seconds is not { } known)
            return NoMillis;
        var whole = (long)known;
        var rest = Write(Two(whole / 60 % 60), ":", Two(whole % 60), ".", Three((long)MathF.Floor((known - whole) * 1000)));
        return whole < 3600 ? rest : Write(Two(whole / 3600), ":", rest);
    }

    /// <summary>"2 h 15 min" in the player's language.</summary>
    public static string FormatHoursMinutes(int hours, int minutes) =>
        LocalizationKeys.Localize(CoreLocalizationKeys.TimeFormatShort, hours, minutes);

    /// <inheritdoc cref="FormatHoursMinutes(int, int)"/>
    public static string FormatHoursMinutes(float seconds) =>
        FormatHoursMinutes((int)((long)seconds / 3600), (int)((long)seconds / 60 % 60));

    /// <summary>"1d 2h 03m" for three parts. Only the largest units are written, and 0 seconds are an empty text.</summary>
    /// <param name="units">The letters for days, hours, minutes and seconds.</param>
    public static string FormatCompact(long totalSeconds, string units, int parts)
    {
        var (days, hours, minutes, seconds) = SplitSeconds(totalSeconds);
        _builder.Clear();
        var hasHours = days >= 1 || hours >= 1;
        if (days >= 1)
        {
            _builder.Append(days).Append(units[0]).Append(' ');
            parts--;
        }
        if (hasHours)
        {
            _builder.Append(hours).Append(units[1]);
            parts--;
        }
        if (parts <= 0)
            return ToStringAndClear(_builder);
        if (minutes > 0 || hasHours)
        {
            if (hasHours)
                _builder.Append(' ');
            _builder.Append(Two(minutes)).Append(units[2]);
            if (parts == 1)
                return ToStringAndClear(_builder);
            _builder.Append(' ');
        }
        else if (seconds < 1)
        {
            return ToStringAndClear(_builder);
        }
        _builder.Append(Two(seconds)).Append(units[3]);
        return ToStringAndClear(_builder);
    }

    public static (int Days, int Hours, int Minutes, int Seconds) SplitSeconds(long seconds) =>
        ((int)(seconds / 86400), (int)(seconds / 3600 % 24), (int)(seconds / 60 % 60), (int)(seconds % 60));

    /// <summary>Finds a time in a text that was written by <see cref="FormatMinutesSecondsMillis"/>.</summary>
    public static bool TryParseMinutesSecondsMillis(string text, out float seconds)
    {
        var match = ClockWithMillis().Match(text);
        seconds = match.Success ? Part(1) * 60 + Part(2) + Part(3) / 1000f : 0;
        return match.Success;

        int Part(int group) => int.Parse(match.Groups[group].ValueSpan, CultureInfo.InvariantCulture);
    }

    /// <summary>"1 234 567"</summary>
    public static string FormatGrouped(long value) => value.ToString("#,0", _groups);

    /// <summary>"12.50", and "12" without a fraction.</summary>
    public static string FormatDecimal(decimal value)
    {
        var whole = decimal.Floor(value);
        var hundredths = (int)((value - whole) * 100);
        return hundredths >= 1 ? $"{FormatGrouped((long)whole)}.{Two(hundredths)}" : FormatGrouped((long)whole);
    }

    public static string FormatDecimalColoredSuffix(decimal value, string suffix, Color color) =>
        FormatDecimal(value) + StringColorFormatter.GetColored(suffix, color);

    /// <summary>The first place of a sign, beginning with the start; -1 when there is none.</summary>
    public static int IndexOf(StringBuilder builder, char sign, int start = 0)
    {
        for (var i = start; i < builder.Length; i++)
            if (builder[i] == sign)
                return i;
        return -1;
    }

    public static string Substring(StringBuilder builder, int start, int length) =>
        start >= builder.Length ? "" : builder.ToString(start, Math.Max(0, Math.Min(length, builder.Length - start)));

    public static string ToStringAndClear(StringBuilder builder)
    {
        var text = builder.ToString();
        builder.Clear();
        return text;
    }

    /// <summary>Lets the builder take all of its memory now.</summary>
    public static void Prewarm(StringBuilder builder) => builder.Clear().Append(' ', builder.Capacity).Clear();

    static string Write(params ReadOnlySpan<string> pieces)
    {
        foreach (var piece in pieces)
            _builder.Append(piece);
        return ToStringAndClear(_builder);
    }

    static string Two(long value) => StringTools.NumToTwoSignString((int)Math.Clamp(value, 0, 99));

    static string Three(long value) => StringTools.NumToThreeSignString((int)Math.Clamp(value, 0, 999));

    [GeneratedRegex(@"(\d\d):(\d\d)\.(\d\d\d)")]
    private static partial Regex ClockWithMillis();
}
