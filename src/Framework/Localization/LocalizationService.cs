using Engine;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>Knows the languages of the game, and tells when the player chooses another one.</summary>
public static class LocalizationService
{
    static readonly List<LocaleInfo> _locales = [];
    static string? _currentCode;

    static LocalizationService() => GameLoop.OnReset(Reset);

    public static event Action<string>? OnLocaleChanged;

    /// <summary>Tells once that the languages are known and one is chosen.</summary>
    public static event Action? OnInitialized;

    public static LocaleChangedCommandProperty LocaleChanged { get; private set; } = new();

    /// <summary>All languages, in the order in which players see them.</summary>
    public static IReadOnlyList<LocaleInfo> Locales => _locales;

    public static bool IsInitialized { get; set; }

    public static string CurrentLocaleCode => _currentCode ?? Texts.Selected.Code;

    public static Locale SelectedLocale => Texts.Selected;

    /// <param name="code">The language of the last run; empty at the first start.</param>
    public static async Task InitAsync(string code)
    {
        if (IsInitialized)
            return;
        await SetLocaleAsync(code);
        foreach (var locale in Texts.Locales)
            _locales.Add(new(LocalizationKeys.GetLocaleDisplayName(locale), LocalizationKeys.GetLocaleCultureName(locale)));
        IsInitialized = true;
        OnInitialized.CallEach();
    }

    /// <summary>Chooses a language. An unknown code changes nothing.</summary>
    /// <returns>The code of the language that is chosen now.</returns>
    public static Task<string> SetLocaleAsync(string code)
    {
        if (_currentCode == code)
            return Task.FromResult(code);
        Texts.LocaleChanged -= HandleLocaleChanged;
        Texts.LocaleChanged += HandleLocaleChanged;
        Texts.Select(code);
        return Task.FromResult(CurrentLocaleCode);
    }

    public static async Task<string> SetLocaleAsync(string code, Action<string> callback)
    {
        var current = await SetLocaleAsync(code);
        callback.TryCatchCall(current);
        return current;
    }

    /// <summary>The text in the player's language. A missing text is logged, and the answer is null.</summary>
    public static string? Get(string table, string entry, params object?[] arguments)
    {
        var text = Texts.Get(table, entry, arguments);
        return text == entry && Texts.Find(table, entry) == null ? null : text;
    }

    /// <inheritdoc cref="Get(string, string, object?[])"/>
    public static string? Get(LocalizedString text, params object?[] arguments) =>
        text.IsEmpty ? "" : Get(text.Table ?? LocalizedString.UsualTable, text.Key!, arguments);

    public static IEnumerable<string> GetTableEntries(string table) => Texts.Keys(table);

    static void HandleLocaleChanged(Locale locale)
    {
        _currentCode = locale.Code;
        OnLocaleChanged.CallEach(locale.Code);
        LocaleChanged.Invoke(locale);
    }

    static void Reset()
    {
        _locales.Clear();
        _currentCode = null;
        IsInitialized = false;
        OnLocaleChanged = null;
        OnInitialized = null;
        LocaleChanged = new();
    }
}
