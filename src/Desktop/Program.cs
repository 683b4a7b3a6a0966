using System.Collections.Concurrent;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using Engine;
using Game.Startup;

namespace Desktop;

/// <summary>Starts the game in a window, or does one of the developers' errands and ends.</summary>
static class Program
{
    const string Title = "Tavomi";

    static readonly TimeSpan _longestBlind = TimeSpan.FromSeconds(1.5);   // then the player sees the loading screen

    static readonly string[] _parts = ["Framework", "Services", "Game"];   // the assemblies with types that content names

    static int Main(string[] words)
    {
        Options options;
        try
        {
            options = Options.Parse(words);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine($"{e.Message}. There are these switches:\n{Options.Usage}");
            return 2;
        }
        using var journal = new Journal();
        var isShown = false;
        try
        {
            using var claim = ClaimFolder(options) ?? CallFirst(out isShown);
            if (claim == null)
                return isShown ? 0 : 1;
            journal.Open();
            Prepare(options);
            if (options.CheckContent)
                return CheckContent();
            if (options.Draw != null)
                Draw(options);
            else if (options.Headless)
                RunHeadless(options);
            else if (!RunInWindow(options, claim))
                return 1;
            return journal.Errors > 0 && options.IsErrand ? 1 : 0;
        }
        catch (LockRefusedException e)
        {
            Log.Error(e.Message);
            Tell("start_locked", "{0}", e.Path);
            return 1;
        }
        catch (Exception e) when (IsFaultOfFile(e) && (options.Draw ?? options.Script) != null)
        {
            Log.Error(e.Message);   // the developer has named a wrong file
            return 2;
        }
        catch (Exception e)
        {
            var report = journal.Report(e);
            if (!options.IsErrand)
                Tell("start_broken", "{0}", $"{e.GetBaseException().Message}\n\n{report}");
            return 1;
        }
    }

    static bool IsFaultOfFile(Exception error) => error is IOException or UnauthorizedAccessException or FormatException;

    /// <summary>Tells something in a window, because players see no console.</summary>
    /// <param name="key">The name of a text in the player's language.</param>
    /// <param name="plain">The text to show when the game's texts are missing too.</param>
    static void Tell(string key, string plain, params object[] arguments)
    {
        var text = plain;
        try
        {
            _ = SystemLanguages.Codes.Any(Texts.Select);
            text = Texts.Find("Common", key) ?? plain;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // There is no content with texts, so the plain text is shown.
        }
        GameWindow.Tell(Title, string.Format(text, arguments));
    }

    /// <summary>
    /// Claims the player's folder; null when the game is running already. Errands leave that folder alone and never wait for each other:
    /// each gets an empty folder, unless it was given one.
    /// </summary>
    static FolderClaim? ClaimFolder(Options options)
    {
        if (options.Data != null)
            DataFolders.Player = options.Data;
        if (!options.IsErrand)
            return FolderClaim.Take(DataFolders.Player);
        var folder = DataFolders.Player;
        var cache = DataFolders.Cache;
        var claim = options.Data == null ? null : FolderClaim.Take(folder);
        for (var i = 1; claim == null; i++)
        {
            DataFolders.Player = Path.Combine(folder, $"errand-{i}");
            DataFolders.Cache = cache;
            claim = FolderClaim.Take(DataFolders.Player);
            claim?.Empty();
        }
        return claim;
    }

    /// <summary>Lets the game that is running already show its window. If it was just ending, this run claims the folder instead.</summary>
    static FolderClaim? CallFirst(out bool isShown)
    {
        if (OperatingSystem.IsWindows())
            AllowSetForegroundWindow(AnyProcess);
        isShown = FolderClaim.Call(DataFolders.Player, TimeSpan.FromSeconds(5), out var left);
        if (isShown)
            Log.Message("The game is running already; its window comes forward. With --data DIR another one can run beside it.");
        else if (left == null)
        {
            Log.Error($"The game is running already, with the folder \"{DataFolders.Player}\", but does not answer.");
            Tell("start_hangs", "The game is running already, but does not answer.");
        }
        return left;
    }

    const int AnyProcess = -1;

    /// <summary>Lets another program come to the front. Windows allows that only to the program that the player has just started.</summary>
    [DllImport("user32.dll"), SupportedOSPlatform("windows")]
    static extern bool AllowSetForegroundWindow(int process);

    /// <summary>
    /// Lets freed blocks of more than a megabyte go back to Linux at once. Usually it keeps all that are smaller than the largest block so
    /// far, which is hundreds of megabytes after some levels, because pages of pictures are large.
    /// </summary>
    [SupportedOSPlatform("linux")]
    static void GiveMemoryBack()
    {
        const int limitOfKept = -3, megabyte = 1 << 20;
        try
        {
            _ = SetMemoryOption(limitOfKept, megabyte);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            // Another C library, which does not keep freed memory.
        }
    }

    [DllImport("libc.so.6", EntryPoint = "mallopt"), SupportedOSPlatform("linux")]
    static extern int SetMemoryOption(int option, int value);

    static void Prepare(Options options)
    {
        if (OperatingSystem.IsLinux())
            GiveMemoryBack();
        MainThread.Enter();
        if (options.Seed is not { } seed)
        {
            Calendar.Start = Calendar.DeviceNow.ToUniversalTime();
            Calendar.Zone = TimeZoneInfo.Local;
        }
        else
        {
            Engine.Random.Seed(seed);
            Varnholt.Tools.RandomTools.Seed(seed);
        }
        if (options.Size is { } size)
            Screen.SetSize(size.Width, size.Height);
        if (options.Server != null)
            Services.Network.NetworkSessionSettings.UsualServerAddress = options.Server;
        Services.RemoteConfig.RemoteConfigDocument.FileName = options.Variables;
        if (options.Language == "keys")
            Texts.ShowsKeys = true;
        else if (options.Language is { } language && !Texts.Select(language))
            Log.Error($"There is no language \"{language}\"; there are {string.Join(", ", Texts.Locales.Select(l => l.Code))}.");
    }

    static bool RunInWindow(Options options, FolderClaim claim)
    {
        // A terminal that is closed takes its programs along, unless they refuse. Whoever plays does not think of it.
        using var terminalClosed = OperatingSystem.IsWindows() ? null
            : PosixSignalRegistration.Create(PosixSignal.SIGHUP, static signal => signal.Cancel = true);
        // The game speaks the player's own language until he chooses another one.
        var languages = options.Language == null && !options.IsErrand ? SystemLanguages.Codes : [];
        // Opening a window takes the system so long that most of the game is loaded meanwhile.
        var game = Task.Run(() =>
        {
            MainThread.Enter();   // until the window's thread takes over
            var sounds = Task.Run(SoundSystem.Open);
            LoadGame();
            _ = languages.Any(Texts.Select);
            Blind.Note = Texts.Get("UI", "Saves/Waiting", DataFolders.Player);
            var isFirst = !ReadAhead.Run();
            sounds.Wait();
            Start(options);
            if (options.Speed == 1)
                Time.RunLive();   // frames do not wait for the disk, which may hang while the loading screen asks something
            // The first time, pictures take so long that the player wants to see the progress.
            if (!isFirst && options.Open == null)
                GameProgram.RunUnseen(_longestBlind);
            return SpriteLibrary.Find("brand/icon");
        });
        GameWindow window;
        try
        {
            window = new(Title, options.Size) { Speed = options.Speed };
        }
        catch (PlatformNotSupportedException e)
        {
            Log.Error(e.Message);
            return false;
        }
        using (window)
        using (claim.Listen(window.ComeForward))   // ends before the window, so that a game that is started now waits for the folder
        {
            window.ShowUntil(game, Blind.Draw);
            SoundSystem.OpenDevice();
            window.ShowIcon(game.Result);
            window.Run();
            SoundSystem.Close();
        }
        return true;
    }

    /// <summary>Runs the game without a window, as fast as it can, until it quits or the script is over.</summary>
    static void RunHeadless(Options options)
    {
        LoadGame();
        var script = Start(options);
        while (!App.IsQuitting && script is not { IsOver: true })
            Photographer.Tick();
        App.Quit();   // saves as if the window was closed
    }

    static void Draw(Options options)
    {
        StartScript(options);
        LoadGame();
        if (Drawables.Open(options.Draw!))
            Photographer.Shoot(options.DrawFile, options.Moments.Count == 0 ? [0] : options.Moments);
        DiskWriter.Finish(App.PatienceAtEnd());   // the next errand finds all pictures drawn
    }

    static InputScript? Start(Options options)
    {
        var script = StartScript(options);
        if (options.Open == null)
            GameProgram.Start();
        else if (!Drawables.Open(options.Open))
            App.Quit();
        return script;
    }

    static InputScript? StartScript(Options options)
    {
        if (options.Script == null)
            return null;
        var script = InputScript.Read(options.Script);
        script.Start();
        return script;
    }

    /// <summary>Loads the assemblies with the types that content names. Players have no developers' tools.</summary>
    static void LoadGame(bool withTools = true)
    {
        App.IsDevelopment = withTools && File.Exists(Path.Combine(AppContext.BaseDirectory, "DevTools.dll"));
        string[] parts = App.IsDevelopment ? [.. _parts, "DevTools"] : _parts;
        foreach (var part in parts)
            ContentTypes.IncludeWithReferences(Assembly.Load(part));
        foreach (var clash in ContentTypes.FindClashes())
            Log.Error(clash);
    }

    /// <summary>
    /// Checks all content, first only that of players, because it must not need the rest, and then together with the developers'. Prints
    /// each mistake once.
    /// </summary>
    static int CheckContent()
    {
        var problems = TableCheck.Run().ToHashSet();
        var logged = new ConcurrentQueue<string>();
        Log.Sink = line =>
        {
            if (line.Kind is LogKind.Error or LogKind.Exception && line.Stack != "")   // without a stack it only counts repetitions
                logged.Enqueue(line.Text);
        };
        foreach (var withTools in (bool[])[false, true])
        {
            GameLoop.Reset();
            DataFolders.HasDeveloperContent = withTools;
            LoadGame(withTools);
            problems.UnionWith(ContentTypes.FindClashes());
            problems.UnionWith(Assets.CheckAll().Select(p => p.ToString()));
            problems.UnionWith(Texts.CheckAll().Select(p => p.ToString()));
        }
        problems.UnionWith(SpriteLibrary.CheckAll().Select(p => p.ToString()));
        // Most mistakes are logged when they are met, and found once more with their place.
        problems.UnionWith([.. logged.Where(text => !problems.Any(problem => problem.EndsWith(text, StringComparison.Ordinal)))]);
        foreach (var problem in problems)
            Console.WriteLine(problem);
        Console.WriteLine(problems.Count switch { 0 => "All content is sound.", 1 => "1 mistake.", _ => $"{problems.Count} mistakes." });
        return problems.Count == 0 ? 0 : 1;
    }
}
