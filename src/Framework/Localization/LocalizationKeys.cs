using System.Globalization;
using Engine;

namespace SVCore;

/// <summary>Finds texts whose names are written as one string: "Table//Entry", or only the entry for the usual table.</summary>
public static class LocalizationKeys
{
    public const string DefaultTable = LocalizedString.UsualTable;

    static readonly int[] _formOfLastDigit = [2, 0, 1, 1, 1, 2];   // 0 for one, 1 for few, 2 for many

    /// <summary>The text in the player's language; empty when the key has no entry, or there is no such text.</summary>
    public static string Localize(string key, params object?[] arguments)
    {
        var (table, entry) = SplitKey(key);
        return entry == "" ? "" : LocalizationService.Get(table, entry, arguments) ?? "";
    }

    /// <summary>The text in the player's language. A missing one is shown by its name, so that somebody notices it.</summary>
    public static string Localize(LocalizedString text, params object?[] arguments) =>
        LocalizationService.Get(text, arguments) ?? $"[!!!] {text.Table}//{text.Key}";

    /// <summary>A number and its noun, such as "3 days". The key's endings "_1", "_2" and "_5" are the forms of the noun.</summary>
    public static string LocalizePlural(int count, string key) =>
        $"{count.ToString(CultureInfo.InvariantCulture)} {Localize($"{key}_{SelectPluralForm(count, "1", "2", "5")}")}";

    /// <summary>Chooses the form of a noun: one for 1, 21 and 101, few for 2 to 4 and 22, many for 0, 5, 11 and 12.</summary>
    public static string SelectPluralForm(int count, string one, string few, string many)
    {
        var magnitude = Math.Abs((long)count);
        var form = magnitude % 100 is >= 5 and <= 19 ? 2 : _formOfLastDigit[Math.Min(magnitude % 10, 5)];
        return form switch
        {
            0 => one,
            1 => few,
            _ => many,
        };
    }

    /// <inheritdoc cref="SelectPluralForm"/>
    public static string PluralForm(int count) => SelectPluralForm(count, "One", "Few", "Many");

    public static LocalizedString ToLocalizedString(string key)
    {
        var (table, entry) = SplitKey(key);
        return new(table, entry);
    }

    public static LocalizedString ToLocalizedString(string table, string entry) => new(table, entry);

    public static (string Table, string Entry) SplitKey(string key)
    {
        var bar = key.IndexOf("//", StringComparison.Ordinal);
        return bar < 0 ? (DefaultTable, key) : (key[..bar], key[(bar + 2)..]);
    }

    /// <summary>The language's name in the language itself, with a capital letter.</summary>
    public static string GetLocaleDisplayName(Locale locale) =>
        locale.NativeName == "" ? "" : char.ToUpperInvariant(locale.NativeName[0]) + locale.NativeName[1..];

    public static string GetLocaleCultureName(Locale locale) => locale.Code;
}

/// <summary>The texts that the framework itself needs.</summary>
public static class CoreLocalizationKeys
{
    public const string GenericOk = "core_generic_ok";
    public const string GenericCancel = "core_generic_cancel";
    public const string GenericFree = "core_generic_free";
    public const string Privacy = "core_privacy";
    public const string PrivacyD = "core_privacy_d";
    public const string PrivacyW = "core_privacy_w";
    public const string TimeFormat = "core_time_format";
    public const string TimeFormatShort = "core_time_format_short";
    public const string DaysFormat = "core_time_days_format";
    public const string DaysFormatShort = "core_time_days_format_short";
    public const string WithColonHours = "core_time_format_with_colon_hours";
    public const string WithColonMinutes = "core_time_format_with_colon_minutes";
    public const string SmartShort = "core_time_format_smart_short";
    public const string SmartLong = "core_time_format_smart_long";
}
