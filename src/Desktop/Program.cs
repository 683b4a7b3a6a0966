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

    static readonly TimeSpan _longestBlind = TimeSpan.FromSeconds(1.5);

    static readonly string[] _parts = ["Framework", "Services", "Game"];

    static int Main(string[] words)
    {
        Options options;
        try
        {
            options = Options.Parse(words);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine($"{e.Message}. The switches are listed in docs/development.md.");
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
            return journal.Errors > 0 && (options.Draw != null || options.Script != null) ? 1 : 0;
        }
        catch (Exception e) when ((options.Draw ?? options.Script) != null && e is (IOException or UnauthorizedAccessException or FormatException))
        {
            Log.Error(e.Message);   // a file that the developer named
            return 2;
        }
        catch (Exception e)
        {
            var report = Journal.Report(e);
            if (!options.IsErrand)
                Tell("start_broken", "{0}", $"{e.GetBaseException().Message}\n\n{report}");
            return 1;
        }
    }

    /// <summary>Who starts the game by a click sees no console.</summary>
    /// <param name="key">Of a text in the player's language.</param>
    /// <param name="plain">For a game whose texts are missing too.</param>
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
            // There is no content to read them from.
        }
        GameWindow.Tell(Title, string.Format(text, arguments));
    }

    /// <summary>
    /// None when the game is running already. Errands leave the player's folder alone, and never wait for each other. Each begins as
    /// a new player does, unless it was given a folder.
    /// </summary>
    static FolderClaim? ClaimFolder(Options options)
    {
        if (options.Data != null)
            DataFolders.Player = options.Data;
        if (!options.IsErrand)
            return FolderClaim.Take(DataFolders.Player);
        var (folder, cache) = (DataFolders.Player, DataFolders.Cache);
        var claim = options.Data == null ? null : FolderClaim.Take(folder);
        for (var i = 1; claim == null; i++)
        {
            (DataFolders.Player, DataFolders.Cache) = (Path.Combine(folder, $"errand-{i}"), cache);
            claim = FolderClaim.Take(DataFolders.Player);
            claim?.Empty();
        }
        return claim;
    }

    /// <summary>The run that has the folder shows its window. If it was just ending, this one takes the folder over.</summary>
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

    /// <summary>Windows lets only the program that the player has just started pass the focus on.</summary>
    [DllImport("user32.dll"), SupportedOSPlatform("windows")]
    static extern bool AllowSetForegroundWindow(int process);

    /// <summary>
    /// Linux keeps the memory of what was freed, in pieces, if that was smaller than the largest block so far: hundreds of megabytes
    /// after some levels, for pages of pictures are large. With a limit that stays, what is larger goes back at once.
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
            // Another C library, which does not do that.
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
            Calendar.Start = Calendar.DeviceNow.ToUniversalTime();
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
        // Until he chooses another one, a player is spoken to in his own language.
        var languages = options.Language == null && !options.IsErrand ? SystemLanguages.Codes : [];
        // Opening a window takes the system so long that most of the game is there when it is open.
        var game = Task.Run(() =>
        {
            MainThread.Enter();   // until the window's thread takes over
            var sounds = Task.Run(SoundSystem.Open);   // which needs nothing of the rest
            LoadGame();
            _ = languages.Any(Texts.Select);
            var isFirst = !ReadAhead.Run();
            sounds.Wait();
            Start(options);
            if (options.Speed == 1)
                Time.RunLive();   // a frame that waited for a hanging disk would hold the loading screen and questions back
            if (!isFirst && options.Open == null)   // the first time, pictures take so long that the player wants to see how it goes on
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
        using (claim.Listen(window.ComeForward))   // not while the window goes: who starts the game then waits for the folder
        {
            window.ShowUntil(game, Blind.Draw);
            SoundSystem.OpenDevice();
            window.ShowIcon(game.Result);
            window.Run();
            SoundSystem.Close();
        }
        return true;
    }

    /// <summary>As fast as it can, until the game quits or the script is over.</summary>
    static void RunHeadless(Options options)
    {
        LoadGame();
        var script = Start(options);
        while (!App.IsQuitting && script is not { IsOver: true })
            Photographer.Tick();
        App.Quit();   // so that it saves as a closed window does
    }

    static void Draw(Options options)
    {
        StartScript(options);
        LoadGame();
        if (Drawables.Open(options.Draw!))
            Photographer.Shoot(options.DrawFile, options.Moments.Count == 0 ? [0] : options.Moments);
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

    /// <summary>Content names types that no code here has touched yet. Players have no developers' tools.</summary>
    static void LoadGame(bool withTools = true)
    {
        App.IsDevelopment = withTools && File.Exists(Path.Combine(AppContext.BaseDirectory, "DevTools.dll"));
        string[] parts = App.IsDevelopment ? [.. _parts, "DevTools"] : _parts;
        foreach (var part in parts)
            ContentTypes.IncludeWithReferences(Assembly.Load(part));
        foreach (var clash in ContentTypes.FindClashes())
            Log.Error(clash);
    }

    /// <summary>First what players get must do without the rest, then everything.</summary>
    static int CheckContent()
    {
        var problems = TableCheck.Run().ToHashSet();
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
        foreach (var problem in problems)
            Console.WriteLine(problem);
        Console.WriteLine(problems.Count == 0 ? "All content is sound." : $"{problems.Count} mistakes.");
        return problems.Count == 0 ? 0 : 1;
    }
}
