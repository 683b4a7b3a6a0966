using System.Globalization;
using System.Text;
using Varnholt.Tools.DictionaryExtensions;

namespace Varnholt.Tools;

/// <summary>
/// Numbers as the player reads them. Small ones come from ready-made tables, so a label that changes
/// every frame allocates nothing. Main thread only.
/// </summary>
public static class StringTools
{
    static readonly string[] Letters =
    [
        "", "K", "M", "B", "T", "aa", "bb", "cc", "dd", "ee", "ff",
        "gg", "hh", "ii", "jj", "kk", "ll", "mm", "nn", "oo", "pp", "qq",
    ];

    static readonly NumberFormatInfo _culture = GroupedByBlanks();
    static readonly string[] _intToString = Table(1000, "N0");
    static readonly string[] _oneNumSigns = Table(10, "0");
    static readonly string[] _twoNumSigns = Table(100, "00");
    static readonly string[] _threeNumSigns = Table(1000, "000");
    static readonly HashSet<string> _preallocatedHashset = new(100);

    /// <summary>Writes a number as a digit; anything outside 0 to 9 is cut to that.</summary>
    public static string NumToOneSignString(int value) => _oneNumSigns[Math.Clamp(value, 0, 9)];

    /// <summary>Writes a number as a digit, with a plus sign behind it when there is more: 9+.</summary>
    public static string NumToOneSignStringOverflow(int value) => value > 9 ? "9+" : NumToOneSignString(value);

    public static string NumToTwoSignString(int value) => _twoNumSigns[Math.Clamp(value, 0, 99)];

    public static string NumToThreeSignString(int value) => _threeNumSigns[Math.Clamp(value, 0, 999)];

    /// <summary>Writes a number with its sign and three digits: +005, -120.</summary>
    public static string SignedNumToThreeSignString(int value) =>
        (value < 0 ? "-" : "+") + NumToThreeSignString((int)Math.Min(Math.Abs((long)value), 999));

    /// <summary>Writes a number in plain digits without groups.</summary>
    public static string NumToString(uint value) => value switch
    {
        < 10 => _oneNumSigns[value],
        < 100 => _twoNumSigns[value],
        < 1000 => _threeNumSigns[value],
        _ => value.ToString(CultureInfo.InvariantCulture),
    };

    public static string SignedNumToString(int value) =>
        value < 0 ? value.ToString("N0", _culture) : "+" + NumToString((uint)value);

    /// <summary>Writes a number in groups of three digits with a blank between them: 1 234 567.</summary>
    public static string IntToString(int value) => LongToString(value);

    public static string LongToString(long value) =>
        value is >= 0 and < 1000 ? _intToString[value] : value.ToString("N0", _culture);

    /// <summary>Writes a part of a clock: at least two digits.</summary>
    public static string IntToTimeString(int value) =>
        value is >= 0 and < 60 ? _twoNumSigns[value] : value.ToString("00", CultureInfo.InvariantCulture);

    /// <summary>
    /// Writes a large amount in short: 1.5K, 12M, 3aa. Thousands begin at 999.9 and every further suffix just below
    /// a million of the one before. Negative amounts are written out.
    /// </summary>
    public static string FormatNumberLiterals(double value)
    {
        if (!double.IsFinite(value))
            return value.ToString(CultureInfo.InvariantCulture);

        int thousands = 0;
        for (; value >= 999999.9; value /= 1000)
            thousands++;
        bool isShort = value >= 999.9;
        if (isShort)
            thousands++;
        // Single precision forgives the rounding noise of sums, but has too few digits for a long negative amount.
        double shown = isShort ? (float)value / 1000f : value > -999999 ? (float)value : value;

        var suffix = GetSymbolSafe(thousands);
        long whole = (long)shown;
        if (!isShort || IsWhole((float)shown, whole))
            return string.Create(CultureInfo.InvariantCulture, $"{whole}{suffix}");
        return ((float)shown).ToString(shown >= 99.9 ? "0" : "0.#", CultureInfo.InvariantCulture) + suffix;
    }

    public static string FormatNumberLiterals(long value) =>
        value is >= 0 and <= 1000 ? LongToString(value) : FormatNumberLiterals((double)value);

    /// <summary>The suffix for a power of a thousand; past the last one the power of ten.</summary>
    public static string GetSymbolSafe(int index) =>
        index < Letters.Length ? Letters[index] : string.Create(CultureInfo.InvariantCulture, $"e+{index * 3}");

    /// <summary>A shared, emptied set, good until the next call.</summary>
    public static HashSet<string> GetTempPreallocatedHashSet()
    {
        _preallocatedHashset.Clear();
        return _preallocatedHashset;
    }

    /// <summary>
    /// Cuts the text between the first two markers out of the source, with the markers. In a run of markers
    /// only the last one counts.
    /// </summary>
    public static string ExtractCommand(ref string? source, char marker)
    {
        int first = FindMarker(source, 0, marker);
        int second = first < 0 ? -1 : FindMarker(source, first + 1, marker);
        if (source == null || second < 0)
            return "";

        var command = source[(first + 1)..second];
        source = source.Remove(first, second - first + 1);
        return command;
    }

    /// <summary>Takes the next piece off a list of texts; the last piece is trimmed.</summary>
    public static string GetToken(ref string source, string separator, string defaultValue)
    {
        int end = source.IndexOf(separator, StringComparison.Ordinal);
        if (end >= 0)
        {
            var token = source[..end];
            source = source[(end + separator.Length)..];
            return token;
        }
        var last = source.Trim();
        source = "";
        return last.Length == 0 ? defaultValue : last;
    }

    public static string? RemoveAllWhitespace(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return text;
        var result = new StringBuilder(text.Length);
        foreach (char c in text)
        {
            if (!char.IsWhiteSpace(c))
                result.Append(c);
        }
        return result.Length == text.Length ? text : result.ToString();
    }

    public static void RemoveAllWhitespaceInplace(ref string? text) => text = RemoveAllWhitespace(text);

    static int FindMarker(string? source, int from, char marker)
    {
        for (int i = from; i < source?.Length; i++)
        {
            if (source[i] == marker && (i + 1 == source.Length || source[i + 1] != marker))
                return i;
        }
        return -1;
    }

    // A millionth of the value, as single precision has no more to tell.
    static bool IsWhole(float value, long whole) =>
        Math.Abs(whole - value) < Math.Max(1e-6f * Math.Max(Math.Abs(value), Math.Abs(whole)), float.Epsilon * 8);

    static string[] Table(int count, string pattern)
    {
        var table = new string[count];
        for (int i = 0; i < count; i++)
            table[i] = i.ToString(pattern, _culture);
        return table;
    }

    static NumberFormatInfo GroupedByBlanks()
    {
        var format = (NumberFormatInfo)CultureInfo.InvariantCulture.NumberFormat.Clone();
        format.NumberGroupSeparator = " ";
        return format;
    }

    /// <summary>Formatted numbers kept for as long as somebody holds a handle to their format.</summary>
    public static class StringCache
    {
        static readonly Dictionary<string, CacheElement> _cache = [];

        /// <summary>Formats the values from..to ahead of time; dispose the handle to forget them.</summary>
        public static IDisposable Populate(long from, long to, long step, string format)
        {
            ArgumentOutOfRangeException.ThrowIfLessThan(step, 1);
            var element = _cache.GetOrCreateDefault(format);
            element.UsageCount++;

            for (long value = from; value <= to; value += step)
            {
                if (!element.Items.ContainsKey(value))
                    element.Items.Add(value, Format(format, value));
                if (value > long.MaxValue - step)
                    break;
            }
            return new Usage(format, element);
        }

        public static string Get(long value, string format, bool allowAllocation)
        {
            if (_cache.TryGetValue(format, out var element) && element.Items.TryGetValue(value, out var text))
                return text;
            if (allowAllocation)
                return Format(format, value);
            throw new ArgumentOutOfRangeException(null, $"String cache not found for format {format} with value of {value}!");
        }

        static string Format(string format, long value) => string.Format(CultureInfo.InvariantCulture, format, value);

        sealed class CacheElement
        {
            public int UsageCount;
            public readonly Dictionary<long, string> Items = [];
        }

        sealed class Usage(string format, CacheElement element) : IDisposable
        {
            bool _disposed;

            public void Dispose()
            {
                if (_disposed)
                    return;
                _disposed = true;
                if (--element.UsageCount <= 0)
                    _cache.Remove(format);
            }
        }
    }
}
