using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Linq;
using Engine;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace DevTools;

/// <summary>What developers do to the running game. The panels have the usual ones; the console has all of them, as commands.</summary>
static class Cheats
{
    const int EventDays = 3;
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;

    static LevelId Level => CoreHub.Models.Get<ProgressModel>().Current.Value;

    static LevelsJDB Levels => CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;

    static string Argument => DebugConsole.PendingArgument;

    public static bool AreLessonsOn => CoreHub.ContextManager.Get<TutorialContext>() is { IsDisabled: false };

    public static void RegisterCommands()
    {
        Add("Level", static () =>
        {
            FastForward.ToLevel(ReadLevel());
            TellIfDroppedAsync<LevelState>($"Level {Argument}").Forget();
        });
        Add("Menu", static () =>
        {
            GoTo(ReadLevel());
            TellIfDroppedAsync<MainMenuState>($"Menu {Argument}").Forget();
        });
        Add("Win", static () => GameSessionContext.Running?.FinishLevel("UIDebug", LevelEndReason.DebugAction));
        Add("Lose", Lose);
        Add("Give", GiveWhatIsAsked);
        Add("Lives", RefillLives);
        Add("Boosts", static () => AddBoosts(Argument == "" ? 3 : ReadNumber(Argument)));
        Add("Time", MoveTime);
        Add("Lessons", ChangeLessons);
        Add("Events", BeginEvents);
        Add("Open", OpenWindow);
        Add("Import", static () => ImportAsync(Argument).Forget());
        Add("Avatar", static () => ExportAvatarsAsync().Forget());
        Add("Restart", static () => CoreHub.States.RestartGame());
        AddProperty("Panels", nameof(GeneralModel.ShowDebugPanels));
        AddProperty("AutoStart", nameof(GeneralModel.AutoStartLevel));

        static void Add(string name, Action action) => DebugConsole.AddCommand(name, action, ConsoleCommandFlags.Debug);

        static void AddProperty(string name, string property) =>
            DebugConsole.AddModelCommand(name, $"{nameof(GeneralModel)}.{property}", ConsoleCommandFlags.Debug);
    }

    /// <summary>
    /// Tells that something else has come in place of what was asked for. That happens when the game was on its way there already, such as
    /// from the film of a new game into the first level.
    /// </summary>
    static async Task TellIfDroppedAsync<T>(string command) where T : BaseState
    {
        await Wait.Until(static () => StatesManager.IsSettled && CoreHub.States.Current is not CutsceneState, CoreHub.States.UntilRestart);
        if (CoreHub.States.Current is not T)
            DebugConsole.Log($"\"{command}\" was dropped, because the game was about to show something else. Try it again.");
    }

    /// <summary>"Lose" as if all guests had gone, "Lose time", or "Lose FliesNotAllowed" and the other rules.</summary>
    static void Lose() => GameSessionContext.Running?.FinishLevel(Argument, Argument switch
    {
        "" => LevelEndReason.RunOutClients,
        "time" => LevelEndReason.RunOutMainTime,
        _ => LevelEndReason.ConstraintFailed,
    });

    public static string Describe()
    {
        var text = string.Create(CultureInfo.InvariantCulture, $"Level {Level}   {CoreHub.Time.Now:ddd d MMM yyyy HH:mm}");
        var offset = CoreHub.Time.DebugOffset;
        if (offset == TimeSpan.Zero)
            return text;
        var sign = offset < TimeSpan.Zero ? "-" : "+";
        return text + string.Create(CultureInfo.InvariantCulture, $" ({sign}{offset:d\\d\\ hh\\:mm})");
    }

    public static void Give(CurrencyTypeEnum currency, int amount) => CoreHub.Models.Get<CurrencyModel>().Add(currency, amount, Reason);

    public static void AddBoosts(int count)
    {
        foreach (var boost in Enum.GetValues<BoostTypeEnum>())
            if (boost != BoostTypeEnum.Unknown)
                CoreHub.Models.Get<BoostsModel>().AddCount(boost, count, Reason);
    }

    public static void RefillLives() => CoreHub.Models.Get<PlayerModel>().RefillLives(Reason);

    /// <summary>Moves the player so many levels on or back, as far as there are any.</summary>
    public static void Move(int levels)
    {
        var level = Level;
        for (; levels > 0; levels--)
            level = Levels.GetNextNumber(level);   // the last level follows itself
        for (; levels < 0 && level.Level > 1; levels++)
            level = level with { Level = level.Level - 1 };
        GoTo(level);
    }

    public static void OpenNextRestaurant()
    {
        var next = new LevelId(Level.Restaurant + 1, 1);
        GoTo(Levels.Contains(next) ? next : Level);
    }

    /// <summary>Opens the main menu of a player who has come so far. Lessons stay as they are.</summary>
    static void GoTo(LevelId level)
    {
        if (!Levels.Contains(level))
            throw new FormatException($"There is no level {level}.");
        FastForward.To(level);
        FastForward.BeginAnew<MainMenuState>();
    }

    /// <summary>Lets all events that come and go run from today on.</summary>
    public static void BeginEvents()
    {
        ChangeEvents(static entry => entry.schedule == null ? entry : BeginToday(entry.id));
        CoreHub.States.Get<MainMenuState>().Restart();
    }

    /// <summary>Replaces the entries of the calendar of events by what the function makes of them.</summary>
    public static void ChangeEvents(Converter<CalendarConfigPacket, CalendarConfigPacket> change)
    {
        var entries = Array.ConvertAll(AppServicesHost.GameConfig.Value!.CalendarConfigPacket!, change);
        CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig.ApplyGameConfig(new() { CalendarConfigPacket = entries });
    }

    public static CalendarConfigPacket BeginToday(string? id)
    {
        var today = CoreHub.Time.Now.DayOfWeek;
        return new()
        {
            id = id,
            startingLevelId = LevelId.First,
            schedule = new()
            {
                weeks = [1, 2, 3, 4],
                startDayOfWeek = today,
                endDayOfWeek = (DayOfWeek)(((int)today + EventDays - 1) % 7),
            },
        };
    }

    public static void SetLessons(bool on)
    {
        var lessons = CoreHub.ContextManager.Get<TutorialContext>();
        if (on)
            lessons.Teach();
        else
            lessons.Disable();
    }

    public static void RepeatLessons()
    {
        CoreHub.Models.Get<TutorialModel>().Completed.Clear();
        SetLessons(true);
    }

    static void ChangeLessons()
    {
        if (Argument == "again")
            RepeatLessons();
        else if (Argument is "on" or "off")
            SetLessons(Argument == "on");
        else
            throw new FormatException("Lessons can be on, off, or come again.");
    }

    static void GiveWhatIsAsked()
    {
        if (Argument.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var name, var amount])
            throw new FormatException("Give what, and how many of it? Give Soft 500");
        if (!Enum.TryParse<CurrencyTypeEnum>(name, ignoreCase: true, out var currency) || !Enum.IsDefined(currency))
            throw new FormatException($"There is no currency \"{name}\"{Nearest.Hint(name, Enum.GetNames<CurrencyTypeEnum>())}");
        Give(currency, ReadNumber(amount));
        DebugConsole.Log($"{currency}: {CoreHub.Models.Get<CurrencyModel>().GetBalance(currency)}");
    }

    /// <summary>Moves the game's clock by what was typed, such as "3h" or "2d". "reset" takes all moves back.</summary>
    static void MoveTime()
    {
        if (Argument == "reset")
            CoreHub.Time.ResetDebugOffset();
        else if (Argument is [.. var hours, 'h'])
            CoreHub.Time.AddDebugHours(ReadNumber(hours));
        else if (Argument is [.. var days, 'd'])
            CoreHub.Time.AddDebugDays(ReadNumber(days));
        else if (Argument != "")
            throw new FormatException("Time can go on by 3h or by 2d, and back by reset.");
        DebugConsole.Log(Describe());
    }

    static void OpenWindow() => CoreHub.States.Switch(FindState(Argument), addToStack: true);

    public static BaseState FindState(string name)
    {
        var states = CoreHub.States.States;
        return states.FirstOrDefault(state => state.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
            ?? throw new FormatException($"There is no \"{name}\"; there are {string.Join(", ", states.Select(static s => s.Name))}.");
    }

    /// <summary>Puts pictures of the staff in its clothes into the player's folder.</summary>
    static async Task ExportAvatarsAsync()
    {
        var studio = CoreHub.ContextManager.Get<AvatarRendererContext>().Renderer
            ?? throw new InvalidOperationException("Pictures are taken in the main menu.");
        foreach (var character in Enum.GetValues<AgentType>())
            DebugConsole.Log(await studio.ExportAsync(character, Path.Combine(DataFolders.Player, "avatars")));
    }

    /// <summary>
    /// Imports a table of the balance, and begins the game anew with it. Without a table it imports what was changed in the game's own
    /// ones.
    /// </summary>
    static async Task ImportAsync(string table)
    {
        var tables = Path.Combine(DataFolders.Content, "../src/Tables");
        var configuration = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name;
        string[] arguments = ["run", "--no-build", "-c", configuration, "--project", tables, "--", DataFolders.Content];
        var start = new ProcessStartInfo("dotnet", arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        if (table != "")
            start.ArgumentList.Add(Path.GetFullPath(table));
        using var import = Process.Start(start)!;
        var said = Task.WhenAll(import.StandardOutput.ReadToEndAsync(), import.StandardError.ReadToEndAsync());
        await Wait.Work(said);
        await Wait.Work(import.WaitForExitAsync());
        foreach (var line in string.Concat(await said).Split('\n'))
            DebugConsole.Log(line.TrimEnd());
        if (import.ExitCode == 0)
            CoreHub.States.RestartGame();
    }

    static LevelId ReadLevel() => LevelId.TryParse(Argument, out var level) && Levels.Contains(level)
        ? level
        : throw new FormatException($"\"{Argument}\" is no level such as 3-12.");

    static int ReadNumber(string text) => int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
        ? number
        : throw new FormatException($"\"{text}\" is no whole number.");
}
