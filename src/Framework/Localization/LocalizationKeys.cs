using Engine;

namespace SVCore;

/// <summary>Texts by a key that code carries around as one string: "Table//Entry", or an entry of the usual table.</summary>
public static class LocalizationKeys
{
    public const string DefaultTable = LocalizedString.UsualTable;

    /// <summary>In the player's language; without an entry it says nothing.</summary>
    public static string Localize(string key, params object?[] arguments) => ToLocalizedString(key).Get(arguments);

    public static LocalizedString ToLocalizedString(string key)
    {
        var (table, entry) = SplitKey(key);
        return new(table, entry);
    }

    public static (string Table, string Entry) SplitKey(string key)
    {
        var bar = key.IndexOf("//", StringComparison.Ordinal);
        return bar < 0 ? (DefaultTable, key) : (key[..bar], key[(bar + 2)..]);
    }
}

/// <summary>The texts that the framework itself needs.</summary>
public static class CoreLocalizationKeys
{
    public const string GenericOk = "core_generic_ok";
    public const string GenericCancel = "core_generic_cancel";
}
