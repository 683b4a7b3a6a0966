using System.Diagnostics;
using System.Threading;

namespace Engine;

/// <summary>What the program as a whole is told by its window and its system.</summary>
public static class App
{
    /// <summary>Seconds that disks have in all when the game ends. The rest of ten is for everything else.</summary>
    const double LongestEnd = 7;

    /// <summary>
    /// Seconds after which the game is cut off when the system wants it to end. Only a busy machine needs longer, and systems wait for ten.
    /// </summary>
    internal const double LastMoment = 8.5;

    static long _endingSince;   // 0 as long as the game goes on

    /// <summary>Called when the window was minimised (true) or came back (false).</summary>
    public static event Action<bool>? Paused;

    public static event Action<bool>? FocusChanged;

    /// <summary>Called several times a second while the window is minimised, when no frames come.</summary>
    public static event Action? Dozing;

    /// <summary>Asked first when the game is to end, before anybody puts anything away; one "no" keeps it open as it is.</summary>
    public static event Func<bool>? QuitProposed;

    /// <summary>Asked right before the game ends; one "no" keeps it open.</summary>
    public static event Func<bool>? QuitRequested;

    /// <summary>
    /// Called when the game ends, while scene objects still exist. The frame in which somebody has asked for it comes to its end first.
    /// </summary>
    public static event Action? Quitting;

    public static bool IsQuitting { get; private set; }

    public static bool HasFocus { get; private set; } = true;

    /// <summary>The title of the window; none where there is no window.</summary>
    public static string? WindowTitle { get; internal set; }

    /// <summary>Whether a developer runs the game, with its tools, and not a player.</summary>
    public static bool IsDevelopment { get; set; }

    /// <summary>The version of the program, which its reports and its settings tell too.</summary>
    public static string Version { get; set; } = typeof(App).Assembly.GetName().Version!.ToString(3);

    /// <summary>The name by which the system and shops know the program.</summary>
    public static string Identifier { get; set; } = "restaurant";

    public static int TargetFrameRate { get; set; } = 60;

    public static bool VerticalSync { get; set; } = true;

    /// <summary>Opens an address in the player's own program for it. Set by the window; without one, nothing can be opened.</summary>
    internal static Func<string, bool>? AddressOpener { get; set; }

    /// <summary>Shows the window in front of all others. Set by the window; any thread may call it.</summary>
    internal static Action? WindowCaller { get; set; }

    /// <summary>Lets the window's button in the task bar flash until the player looks at the game. Set by the window.</summary>
    internal static Action? WindowFlasher { get; set; }

    /// <summary>Hides the window, which goes before the game has ended: a slow disk is nothing to look at. Set by the window.</summary>
    internal static Action? WindowHider { get; set; }

    /// <summary>Shows a page of the web, or a new letter, in the player's own program for it. False when that is not possible.</summary>
    public static bool OpenAddress(string address)
    {
        // Other schemes could start programs or open files.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http" or "mailto"))
        {
            Log.Error($"\"{address}\" is no address of a page or a letter.");
            return false;
        }
        if (AddressOpener?.Invoke(uri.AbsoluteUri) == true)
            return true;
        Log.Warning($"{uri.AbsoluteUri} could not be opened.");
        return false;
    }

    public static void RaisePaused(bool paused) => Raise(Paused, paused);

    public static void RaiseFocus(bool focus)
    {
        HasFocus = focus;
        if (!focus)
            DeviceEvents.Add(new(DeviceEventKind.FocusLost));
        Raise(FocusChanged, focus);
    }

    public static void RaiseDozing()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Dozing))
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    /// <summary>True when the window has gone because the game is about to end.</summary>
    internal static bool IsHidden { get; private set; }

    /// <summary>Shows the window in front of all others, if there is one.</summary>
    public static void ComeForward()
    {
        IsHidden = false;
        WindowCaller?.Invoke();
    }

    /// <summary>Lets the window's button in the task bar flash until the player looks at the game, if there is a window.</summary>
    public static void Flash() => WindowFlasher?.Invoke();

    /// <summary>Hides the window, if there is one, until it is called forward.</summary>
    public static void HideWindow()
    {
        IsHidden = true;
        WindowHider?.Invoke();
    }

    /// <summary>True when the system wants the game to end, so that nobody may wait longer than <see cref="PatienceAtEnd"/>.</summary>
    public static bool IsEndDue => Volatile.Read(ref _endingSince) != 0;

    /// <summary>
    /// Notes that the system wants the game to end, whose time runs from now on. Any thread may tell; <see cref="QuitAtOnce"/> follows when
    /// the present frame is over.
    /// </summary>
    internal static void NoteEndDue() => Interlocked.CompareExchange(ref _endingSince, Stopwatch.GetTimestamp(), 0);

    /// <summary>How long the game may still wait for a disk before it ends.</summary>
    /// <param name="most">Seconds that the caller waits at the most, however many are left.</param>
    public static TimeSpan PatienceAtEnd(double most = LongestEnd)
    {
        var passed = _endingSince == 0 ? 0 : Stopwatch.GetElapsedTime(_endingSince).TotalSeconds;
        return Wait.Patience(Math.Clamp(LongestEnd - passed, 0, most));
    }

    /// <summary>
    /// Ends the game without any question, because the player logs out or the computer goes off: nobody is there to answer, and the system
    /// would wait for it.
    /// </summary>
    public static void QuitAtOnce()
    {
        if (IsQuitting)
            return;
        NoteEndDue();
        Agree(QuitRequested, isAsked: false);
        IsQuitting = true;
        if (!GameLoop.IsInFrame)
            End();
    }

    /// <summary>Ends the game unless somebody refuses. True when it ends.</summary>
    public static bool Quit()
    {
        if (IsQuitting)
            return true;
        if (!Agree(QuitProposed) || !Agree(QuitRequested))
            return false;
        IsQuitting = true;
        if (!GameLoop.IsInFrame)
            End();
        return true;
    }

    /// <param name="isAsked">False when everybody hears of the end, and nobody can refuse.</param>
    static bool Agree(Func<bool>? listeners, bool isAsked = true)
    {
        foreach (var asked in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                if (!asked() && isAsked)
                    return false;
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        return true;
    }

    internal static void End()
    {
        NoteEndDue();
        HideWindow();
        foreach (var listener in Delegate.EnumerateInvocationList(Quitting))
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        Preferences.Save();
        DiskWriter.Finish(PatienceAtEnd());
    }

    static void Raise(Action<bool>? listeners, bool value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    internal static void Reset()
    {
        Paused = null;
        FocusChanged = null;
        Dozing = null;
        QuitProposed = null;
        QuitRequested = null;
        Quitting = null;
        IsQuitting = false;
        _endingSince = 0;
        IsHidden = false;
        HasFocus = true;
        TargetFrameRate = 60;
        VerticalSync = true;
    }
}
