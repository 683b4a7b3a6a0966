/*
 * Follows models through ModelsManager: registration, creation in phases, injection, reports of
 * changes, saving, loading, reset and game restart. Create registers four models and initializes
 * the manager, which makes the Instant ones; invoking OnGameEngineInitialize then brings the later
 * phases to life and starts the models. Tests put stored texts into Preferences and register extra
 * models before they call Create, since Instant models are loaded there. The nested models record
 * what is done to them. Each test works in a temporary player folder, and Dispose restores the
 * former one.
 */
using System.IO;
using System.Linq;
using System.Reactive;
using System.Reactive.Linq;
using Engine;
using GameModels;
using SVCore;
using Varnholt.Tools;

namespace Framework.Tests.Models;

public sealed class ModelsTests : FrameworkTest
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    /// <summary>
    /// Field initializers run before the constructor body, so this still holds the folder that
    /// Dispose has to give back.
    /// </summary>
    readonly string _formerFolder = DataFolders.Player;

    /// <summary>
    /// An Instant model, present as soon as the manager is initialized. The two internal counters
    /// do not appear in the saved text.
    /// </summary>
    [ModelPhase(ModelPhase.Instant)]
    sealed class Settings : SaveableModel
    {
        public readonly Property<bool> SoundOff = new();
        public readonly Property<float> Volume = new(1);
        public readonly Property<string> Language = new("");
        internal int Changes, Starts;

        public override string StorageKey => "settings";

        protected override void OnChanged()
        {
            Changes++;
            // The volume follows from SoundOff: 0 when it is true, otherwise 1. It is set before
            // base.OnChanged, which therefore meets the new volume.
            Volume.Value = SoundOff ? 0 : 1;   // not reported again
            base.OnChanged();
        }

        protected override void OnStart() => Starts++;
    }

    /// <summary>
    /// Has no phase mark and so does not exist before the engine event. SawFirst shows that an
    /// Instant model is there when this one is initialized; SawLast shows that a model of the last
    /// phase has been made and injected before this one starts.
    /// </summary>
    sealed class Middle : BaseModel
    {
        public bool SawFirst, SawLast;

        protected override void Initialize() => SawFirst = ModelsManager.Instance.TryGet<Settings>(out _);

        protected override void OnStart() => SawLast = ModelsManager.Instance.TryGet<Last>(out var last) && last.HasNeeds;
    }

    /// <summary>
    /// Holds one member for each kind of storage to be tested. They begin with content, so a load
    /// that adds instead of replacing shows up: Days would become [1,7,8] and not [7,8].
    /// </summary>
    [ModelPhase(ModelPhase.Instant)]
    sealed class Progress : SaveableModel
    {
        public readonly List<int> Days = [1];
        public readonly HashSet<string> Guests = ["cook"];
        public readonly SortedSet<string> Rooms = ["hall"];
        public readonly IReadOnlySet<string> Tables = new HashSet<string> { "round" };
        public readonly Dictionary<string, int> Prices = new() { ["tea"] = 2 };
        public readonly ReactiveList<string> Dishes = new(["soup"]);
        public readonly ReactiveDictionary<string, int> Stock = new() { ["rice"] = 3 };
        public readonly ReactiveValue<int> Coins = new(5);
        public readonly Property<List<int>> Stars = new([3]);
        public readonly Property<string> Name = new("café");
        public int[] Levels = [1, 2];

        public override string StorageKey => "progress";
    }

    /// <summary>
    /// Create registers this model first although its phase is the last, so the phase and not the
    /// order of registration must decide.
    /// </summary>
    [ModelPhase(ModelPhase.AfterEngineStart)]
    sealed class Last : BaseModel
    {
        [InjectMark] readonly Settings _settings = null!;

        public bool HasNeeds => _settings != null;
    }

    /// <summary>Fails in one of its steps, before all others.</summary>
    [ModelPhase(ModelPhase.BeforeEngineStart)]
    sealed class Broken : SaveableModel
    {
        /// <summary>
        /// Static because the manager makes the model itself: the test has to choose the failing
        /// step before there is an instance.
        /// </summary>
        public static string Step = "";

        public override string StorageKey => "broken";

        protected override void Initialize() => Do("initialize");

        protected override void OnChanged() => Do("change");

        protected override void OnStart() => Do("start");

        protected override void OnBeforeGameRestart() => Do("before restart");

        protected override void OnAfterGameRestart() => Do("after restart");

        protected override void OnBeginReplaceData() => Do("begin replacing");

        protected override void OnEndReplaceData() => Do("end replacing");

        static void Do(string step)
        {
            // Just the hook whose name matches fails, so one run meets one failure at a known
            // place.
            if (step == Step)
                throw new InvalidOperationException(step);
        }
    }

    /// <summary>Needs a model that nobody has registered.</summary>
    sealed class Lost : BaseModel
    {
        [InjectMark] readonly Sound _sound = null!;

        /// <summary>
        /// Would fail with a null reference if the model were started without its Sound, and that
        /// would add a second error.
        /// </summary>
        protected override void OnStart() => _sound.Told.Add("lost");
    }

    /// <summary>
    /// Writes down its hooks in the order in which they are called, which shows whether the failure
    /// of another model disturbed them.
    /// </summary>
    sealed class Sound : BaseModel
    {
        public readonly List<string> Told = [];

        protected override void OnStart() => Told.Add("start");

        protected override void OnBeforeGameRestart() => Told.Add("before");

        protected override void OnAfterGameRestart() => Told.Add("after");

        protected override void OnBeginReplaceData() => Told.Add("begin");

        protected override void OnEndReplaceData() => Told.Add("end");
    }

    public ModelsTests()
    {
        DataFolders.Player = _folder;
        // Preferences must be read again after the folder has changed, or they would still hold
        // the values of the former one.
        Preferences.Reload();
        ConvertersInstaller.Install();
    }

    static ModelsManager Create()
    {
        var models = ModelsManager.Instance;
        models.Register<Last>();
        models.Register<Middle>();
        models.Register<Settings>();
        models.Register<Progress>();
        models.Initialize();
        return models;
    }

    [Fact]
    public void Models_come_to_life_in_three_phases()
    {
        var models = Create();
        Assert.NotNull(models.Get<Settings>());
        // Asking too early gives null and a logged error, not an exception.
        Assert.Null(models.Get<Middle>());
        Assert.Contains(Errors, e => e.Contains("GamePrefs: requested") && e.Contains("before it was inited!"));

        CoreHub.Events.OnGameEngineInitialize.Invoke();
        Assert.True(models.Get<Middle>() is { SawFirst: true, SawLast: true });
        Assert.Equal(1, models.Get<Settings>().Starts);
    }

    [Theory]
    [InlineData("initialize")]
    [InlineData("change")]
    [InlineData("start")]
    [InlineData("before restart")]
    [InlineData("after restart")]
    [InlineData("begin replacing")]
    [InlineData("end replacing")]
    public void A_model_that_fails_keeps_neither_the_others_nor_the_game_from_going_on(string step)
    {
        Broken.Step = step;
        // Broken is registered ahead of Sound and belongs to an earlier phase, so its failure
        // comes while Sound still has its own step before it.
        ModelsManager.Instance.Register<Broken>();
        ModelsManager.Instance.Register<Sound>();
        var models = Create();
        CoreHub.Events.OnGameEngineInitialize.Invoke();
        models.BeforeGameRestart();
        models.AfterGameRestart();
        models.BeginDataReplacement();
        models.EndDataReplacement();
        Assert.Equal(["start", "before", "after", "begin", "end"], models.Get<Sound>().Told);
        // The flags must be right even when the hook itself failed: after "end replacing" has
        // thrown, the model no longer counts as replacing data and may be saved.
        Assert.Equal((true, false), (models.Get<Broken>().CanSave, models.Get<Broken>().IsReplacingData));
        // Single also demands that the failure is logged once and nothing else goes wrong.
        Assert.Contains(step, Errors.Single());
    }

    [Fact]
    public void A_model_that_lacks_something_does_not_start_but_all_others_do()
    {
        ModelsManager.Instance.Register<Lost>();
        var models = Create();
        CoreHub.Events.OnGameEngineInitialize.Invoke();
        Assert.Equal(1, models.Get<Settings>().Starts);
        Assert.Contains("Lost needs Sound", Errors.Single());
    }

    [Fact]
    public void A_model_that_registers_itself_as_well_is_made_once()
    {
        ModelsManager.Instance.RegisterAll();
        ModelsManager.Instance.Register<SystemModel>();
        // SystemModel is registered by RegisterAll and again by hand; two instances would make
        // Assert.Single fail.
        Assert.Single(Create().AllModels, static m => m is SystemModel);
    }

    [Fact]
    public void A_change_is_told_to_the_model_once_and_to_its_observers()
    {
        var settings = Create().Get<Settings>();
        var seen = new List<float>();
        // A subscriber hears the current value at once, which is the first 1 in the expected list.
        // The 0 comes when the engine event runs OnChanged with SoundOff set, and the last 1 when
        // the sound is switched on again.
        settings.Volume.Subscribe(System.Reactive.Observer.Create<float>(seen.Add));
        settings.SoundOff.Value = true;
        Assert.Equal(0, settings.Changes);   // not bound yet

        CoreHub.Events.OnGameEngineInitialize.Invoke();
        // Starting the model has run OnChanged already, so the count begins anew here.
        settings.Changes = 0;
        settings.SoundOff.Value = false;
        // Setting the same value again is no change and must not be counted.
        settings.SoundOff.Value = false;
        Assert.Equal((1, true), (settings.Changes, settings.IsDirty));
        Assert.Equal([1, 0, 1], seen);
    }

    [Fact]
    public void Saved_models_come_back_and_what_was_not_saved_keeps_its_first_value()
    {
        Preferences.Set("settings", """{"SoundOff":{"Value":true},"Unknown":1}""");
        var models = Create();
        var settings = models.Get<Settings>();
        // The unknown name is passed over and the missing Volume keeps its first value. It is
        // still 1 despite SoundOff, as OnChanged has not run yet.
        Assert.Equal((true, 1f), (settings.SoundOff.Value, settings.Volume.Value));

        settings.Language.Value = "de";
        models.SaveAll();   // too early: nothing may be written
        Assert.DoesNotContain("de", Preferences.GetText("settings"));
        CoreHub.Events.OnGameEngineInitialize.Invoke();
        models.SaveAll();
        // Reads the stored values again, so the comparison is with what was written and not with
        // what was held in memory.
        Preferences.Reload();
        // Volume is 0.0 because the engine event ran OnChanged while SoundOff was true. The
        // unknown entry is gone.
        Assert.Equal("""{"SoundOff":{"Value":true},"Volume":{"Value":0.0},"Language":{"Value":"de"}}""", Preferences.GetText("settings"));

        ((IModelControl)settings).Reset();
        // Reset goes back to the values of a new model, not to those last saved.
        Assert.Equal((false, ""), (settings.SoundOff.Value, settings.Language.Value));
    }

    /// <summary>
    /// Each case gives a member, its saved form and its first form. A ReactiveValue is stored bare,
    /// as in 9, while a Property is wrapped, as in {"Value":"inn"}.
    /// </summary>
    [Theory]
    [InlineData("Days", "[7,8]", "[1]")]
    [InlineData("Guests", """["waiter"]""", """["cook"]""")]
    [InlineData("Rooms", """["cellar","roof"]""", """["hall"]""")]
    [InlineData("Tables", """["long","small"]""", """["round"]""")]
    [InlineData("Prices", """{"cake":4}""", """{"tea":2}""")]
    [InlineData("Dishes", "[]", """["soup"]""")]
    [InlineData("Stock", """{"flour":1}""", """{"rice":3}""")]
    [InlineData("Coins", "9", "5")]
    [InlineData("Stars", """{"Value":[1,2]}""", """{"Value":[3]}""")]
    [InlineData("Name", """{"Value":"inn"}""", """{"Value":"café"}""")]
    [InlineData("Levels", "[4]", "[1,2]")]
    public void What_was_saved_takes_the_place_of_what_a_new_model_begins_with(string member, string saved, string first)
    {
        const string key = "progress";
        // Doubled braces stand for single ones in an interpolated string: the Days case stores
        // {"Days":[7,8]}.
        Preferences.Set(key, $"{{\"{member}\":{saved}}}");
        var models = Create();
        CoreHub.Events.OnGameEngineInitialize.Invoke();
        var model = models.Get<Progress>();
        var told = 0;
        // Counts clearings and additions of Dishes after the first load. Later loads and the reset
        // have to announce themselves to observers, whichever member the case is about.
        model.Dishes.Cleared.Merge(model.Dishes.Added.Select(static _ => Unit.Default)).Subscribe(_ => told++);
        // The second round catches a load that appends: [7,8] would then be saved as [7,8,7,8].
        for (var start = 0; start < 2; start++)
        {
            models.SaveAll();
            Assert.Contains($"\"{member}\":{saved}", Preferences.GetText(key));
            model.Load();
        }
        ((IModelControl)model).Reset();
        // Looked at before Save is called, so Reset itself must have stored the first values.
        Assert.Contains($"\"{member}\":{first}", Preferences.GetText(key));
        model.Save();
        Assert.Contains($"\"{member}\":{first}", Preferences.GetText(key));
        Assert.True(told > 0);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_value_that_was_saved_with_its_wrapping_is_read_too()
    {
        // Coins is normally stored as a bare number; the wrapped form has to be understood as
        // well.
        Preferences.Set("progress", """{"Coins":{"Value":3,"HasValue":true}}""");
        Assert.Equal(3, Create().Get<Progress>().Coins.Value);
    }

    [Fact]
    public void A_broken_text_is_reported_and_the_model_starts_afresh()
    {
        // An opening brace alone is not valid JSON. It must cost one logged error and leave the
        // defaults.
        Preferences.Set("settings", "{");
        Assert.False(Create().Get<Settings>().SoundOff);
        Assert.Single(Errors);
    }

    public override void Dispose()
    {
        // The base is disposed while the temporary folder is still in place, so anything written
        // at that point stays out of the former one. The folder is deleted last, when Preferences
        // have turned away from it.
        base.Dispose();
        DataFolders.Player = _formerFolder;
        Preferences.Reload();
        Directory.Delete(_folder, true);
    }
}
