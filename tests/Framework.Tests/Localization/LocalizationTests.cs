/*
 * Checks how localized text reaches a label and how keys, plural forms, decimal signs and language
 * changes behave. Show places a Delivery with a Text label beneath it, fills in the fields of the
 * binding under test and returns the Delivery with a function that reads the label. The tests then
 * change properties of the Delivery or the language and compare the text shown.
 * LocalizationService works asynchronously, so its calls are waited for before anything is read.
 */
using System.Linq;
using Binding;
using Engine;
using SVCore;

namespace Framework.Tests.Localization;

public sealed class LocalizationTests : InterfaceTest
{
    sealed class Delivery : BaseBindingBehaviourTarget
    {
        public readonly IntProperty Hours = new(2), Minutes = new(15);
        public readonly LocalizedStringProperty Title = new();
        public readonly IntProperty Size = new(1);
    }

    /// <summary>
    /// Writes fields through AuthoredField, looked up by name on T itself. The names given by the
    /// tests must therefore match the component's fields letter by letter, "characterLimitBegining"
    /// included.
    /// </summary>
    static T Author<T>(T part, params (string Field, object Value)[] fields) where T : class
    {
        foreach (var (field, value) in fields)
            AuthoredField.Find(typeof(T), field)!.Set(part, value);
        return part;
    }

    (Delivery Target, Func<string> Shown) Show<T>(params (string Field, object Value)[] fields) where T : Component
    {
        var target = Place<Delivery>(new(0, 0, 100, 100));
        var o = new SceneObject("Label", target.Transform, typeof(RectTransform), typeof(Text));
        // The label is off while the binding is added and filled, so whatever the binding does on
        // activation already meets its authored values.
        o.SetActive(false);
        Author(o.Add<T>(), fields);
        o.SetActive(true);
        PlayFrames(1);
        // The text is read at each call, so one function serves before and after a change.
        return (target, () => o.Get<Text>()!.Content);
    }

    [Fact]
    public void A_text_follows_its_numbers_and_the_language()
    {
        // The format arguments are names of properties on the Delivery above the label: Hours 2
        // and Minutes 15 give "2:15".
        var (delivery, shown) = Show<LocalizationBinding>(("key", new LocalizedString("Common", "core_time_format_with_colon_minutes")), ("formatArguments", new[] { "Hours", "Minutes" }));
        Assert.Equal("2:15", shown());
        (delivery.Hours.Value, delivery.Minutes.Value) = (3, 20);
        PlayFrames(1);
        Assert.Equal("3:20", shown());
        // This label has a fixed key and no arguments, so nothing but the switch of language can
        // alter its text.
        var (_, title) = Show<LocalizationBinding>(("key", new LocalizedString("UI", "Window/Pause/title")));
        var english = title();
        LocalizationService.SetLocaleAsync("ru").Wait();
        PlayFrames(1);
        Assert.NotEqual(english, title());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Limit 5 leaves room for the five letters of PAUSE. Limit 3 keeps the first three, PAU, or
    /// with characterLimitBegining set the last three, USE.
    /// </summary>
    [Theory]
    [InlineData(5, false, "PAUSE")]
    [InlineData(3, false, "PAU")]
    [InlineData(3, true, "USE")]
    public void A_text_can_be_cut_at_either_end(int limit, bool keepsEnd, string cut)
    {
        var (delivery, shown) = Show<LocalizationBinding>(("path", "Title"), ("characterLimit", limit), ("characterLimitBegining", keepsEnd), ("forceUpperCase", true));
        // Title has no key yet, which must give an empty label and not an error text.
        Assert.Equal("", shown());
        delivery.Title.Value = new("UI", "Window/Pause/title");
        PlayFrames(1);
        Assert.Equal(cut, shown());
    }

    [Fact]
    public void A_number_chooses_its_text()
    {
        LocalizedString yes = new("Common", "yes"), no = new("Common", "no"), later = new("Common", "later");
        // The second range runs from 1 to 9. Size 1 gives "yes", so the lower end belongs to the
        // range, and 10 lies outside and falls back to the default. No frame is played here: the
        // label must follow the number and the language at once.
        var (delivery, shown) = Show<LocalizationRangeBinding>(("path", "Size"), ("defaultLocalization", later),
            ("ranges", new LocalizationRangeBinding.RangeNode[] { new() { Localization = no }, new() { Localization = yes, FromValue = 1, ToValue = 9 } }));
        Assert.Equal(LocalizationKeys.Localize(yes), shown());
        delivery.Size.Value = 10;
        Assert.Equal(LocalizationKeys.Localize(later), shown());
        LocalizationService.SetLocaleAsync("de").Wait();
        Assert.Equal(LocalizationKeys.Localize(later), shown());
    }

    /// <summary>
    /// The last two digits decide: 21 and 101 are One but 11 and 111 are Many; 22 and 104 are Few
    /// but 12 and 14 are Many. The sign does not count, so -1 is One.
    /// </summary>
    [Theory]
    [InlineData("1 21 101 -1", "One")]
    [InlineData("2 3 4 22 104", "Few")]
    [InlineData("0 5 11 12 14 19 25 111", "Many")]
    public void Counts_have_three_forms(string counts, string form) =>
        Assert.All(counts.Split(' '), count => Assert.Equal(form, LocalizationKeys.PluralForm(int.Parse(count))));

    [Fact]
    public void Missing_texts_can_be_seen_and_are_reported()
    {
        Assert.Equal("UI\\nothing", new LocKey("UI", "nothing").Localize());
        Assert.Equal("nothing", new LocKey("UI", "nothing").Localize(entryAsFallback: true));
        // Arguments of a missing text are appended, with a space after each, so they are not lost
        // from view.
        Assert.Equal("UI\\nothing 3 a ", new LocKey("UI", "nothing").Localize(3, "a"));
        Assert.Equal("[!!!] UI//nothing", LocalizationKeys.Localize(new LocalizedString("UI", "nothing")));
        // The four lookups above report one error each. The count is taken before the empty keys
        // below are tried.
        Assert.Equal(4, Errors.Count());
        Assert.Equal("", new LocKey("UI", "").Localize() + LocalizationKeys.Localize("UI//") + LocalizationKeys.Localize(default(LocalizedString)));
    }

    [Fact]
    public void Every_language_says_everything() => Assert.Empty(Engine.Texts.CheckAll());

    [Fact]
    public void Numbers_have_the_decimal_sign_of_the_language()
    {
        Assert.Equal("1.5", new LocKey("EnhancementParameters", "empty_unit_format").Localize(1.5));
        LocalizationService.SetLocaleAsync("de").Wait();
        Assert.Equal("1,5", new LocKey("EnhancementParameters", "empty_unit_format").Localize(1.5));
    }

    [Fact]
    public void Whoever_asks_for_the_language_it_is_hears_nothing()
    {
        var heard = new List<string>();
        LocalizationService.InitAsync("fr").Wait();
        LocalizationService.OnLocaleChanged += heard.Add;
        // "fr" is already spoken and "xx" is unknown, so both leave "fr" in place and raise no
        // event; "es" is a real change. Assert.Equal runs through the lazy Select, so the calls
        // are made before heard is checked.
        Assert.Equal(["fr", "fr", "es"], ((string[])["fr", "xx", "es"]).Select(code => LocalizationService.SetLocaleAsync(code).Result));
        Assert.Equal(["es"], heard);
        // A second InitAsync does not replace the language in use: "es" stays.
        LocalizationService.InitAsync("de").Wait();
        Assert.Equal((Engine.Texts.Locales.Count, "es"), (LocalizationService.Locales.Count, LocalizationService.CurrentLocaleCode));
    }
}
