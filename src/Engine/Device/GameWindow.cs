using System.Diagnostics;
using System.IO;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Threading;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The window of the game and its beat: it asks the devices, runs a frame and shows it, until the game quits.
/// </summary>
public sealed unsafe class GameWindow : IDisposable
{
    const float IconSize = 128;
    const int UsualWidth = 1280, UsualHeight = 720, SmallestWidth = 480, SmallestHeight = 270;

    /// <summary>Milliseconds between two pictures while the game is being started.</summary>
    const int OpeningFrame = 12;

    /// <summary>The part of the display that the window takes. The rest is for its frame, and shows that it is a window.</summary>
    const float MostOfDisplay = 0.92f;

    /// <summary>Seconds that a frame can last at most. What is longer was no frame: the device slept.</summary>
    const double LongestFrame = 5;

    /// <summary>Frames a second while another window has the focus, or nothing moves.</summary>
    const double IdleRate = 15;

    /// <summary>Seconds after which nothing seems to move.</summary>
    const double StillTime = 2;

    readonly SDL_Window* _window;
    readonly StagePicture _picture;
    readonly DeviceReader _devices = new();
    (int, int) _pictureSize;
    bool _isMinimized, _isTextOn;
    ulong _look;
    long _lastChange, _lastFrame;

    /// <summary>Opens the window. Fails with a <see cref="PlatformNotSupportedException"/> where there is no screen at all.</summary>
    /// <param name="size">Without one, the window is as large on a fine display as on a coarse one.</param>
    public GameWindow(string title, (int Width, int Height)? size)
    {
        SDL_SetAppMetadataProperty(SDL_PROP_APP_METADATA_NAME_STRING, title);   // the system's volume mixer shows it
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0");
        // Mesa's renderer without a graphics card has a short way for simple squares of the screen, which paints wrong colours.
        SDL_setenv_unsafe("LP_PERF", "no_rast_linear", 0);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new PlatformNotSupportedException($"There is no screen to open a window on: {SDL_GetError()}");
        XErrors.Outlive();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        if (OperatingSystem.IsMacOS())
        {
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 2);
        }
        var flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (File.Exists(FullScreenMark))
        {
            flags |= SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;
            Screen.NoteFullScreen(true);
        }
        var (width, height) = size ?? UsualSize();
        _window = SDL_CreateWindow(title, width, height, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        var picture = _window == null ? null : CardPicture.Create(_window);
        if (picture == null)
        {
            Log.Warning($"The graphics card cannot be used ({SDL_GetError()}); the game is drawn in memory, which is slower.");
            if (_window != null)
                SDL_DestroyWindow(_window);
            _window = SDL_CreateWindow(title, width, height, flags);
            if (_window == null)
                throw new PlatformNotSupportedException($"No window can be opened: {SDL_GetError()}");
        }
        _picture = new(picture ?? (IPicture)new MemoryPicture(_window));
        SDL_SetWindowMinimumSize(_window, SmallestWidth, SmallestHeight);
        Measure();
        TextInput.ReadClipboard = SDL_GetClipboardText;
        TextInput.WriteClipboard = text => SDL_SetClipboardText(text);
        App.AddressOpener = address => SDL_OpenURL(address);
        App.WindowTitle = title;
        App.WindowCaller = ComeForward;
        App.WindowFlasher = () => SDL_FlashWindow(_window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
        App.WindowHider = () => SDL_HideWindow(_window);
    }

    /// <summary>
    /// Tells the player something in a window of the system, which needs nothing of the game. It ends when he has read it, or where there
    /// is no screen.
    /// </summary>
    public static void Tell(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);

    /// <summary>
    /// A file that is there while the game fills the display, so that the window opens as it was closed: the player's saves are read
    /// much later.
    /// </summary>
    static string FullScreenMark => Path.Combine(DataFolders.Player, "full-screen");

    static (int Width, int Height) UsualSize()
    {
        var display = SDL_GetPrimaryDisplay();
        var scale = Math.Max(1, SDL_GetDisplayContentScale(display));
        SDL_Rect room;
        if (SDL_GetDisplayUsableBounds(display, &room))
            scale = Math.Min(scale, MostOfDisplay * Math.Min((float)room.w / UsualWidth, (float)room.h / UsualHeight));
        return ((int)(UsualWidth * scale), (int)(UsualHeight * scale));
    }

    /// <summary>Game seconds to one second of the clock.</summary>
    public float Speed { get; set; } = 1;

    internal SKSurface Surface => _picture.Surface;

    /// <summary>Runs the game until it quits.</summary>
    public void Run()
    {
        // Who logs out, or presses Ctrl+C, loses nothing either.
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInstead);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInstead);
        if (Speed == 1)
            Time.RunLive();   // else all clocks follow the faster frames
        _lastFrame = Stopwatch.GetTimestamp();
        var self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&GoOnWhileHeld, GCHandle.ToIntPtr(self));
        while (!App.IsQuitting)
        {
            var now = Stopwatch.GetTimestamp();
            if (ReadEvents(_isMinimized ? 250 : 0))
                _lastChange = now;
            var passed = TakePassedTime();
            if (App.IsEndDue)
                App.QuitAtOnce();
            if (_isMinimized)
                App.RaiseDozing();
            if (_isMinimized || App.IsQuitting)
                continue;
            RunFrame(passed);
            WaitForNext(now);
        }
        SDL_RemoveEventWatch(&GoOnWhileHeld, GCHandle.ToIntPtr(self));
        self.Free();
    }

    /// <summary>
    /// Runs a frame while the player moves or resizes the window. Windows and macOS give no events back until he lets go of it, and tell
    /// only watchers that the window wants a new picture.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool GoOnWhileHeld(nint window, SDL_Event* e)
    {
        const int isHeld = 1;   // the player holds the window
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == isHeld && !GameLoop.IsInFrame && !App.IsQuitting)
        {
            var self = (GameWindow)GCHandle.FromIntPtr(window).Target!;
            self.Measure();
            self.RunFrame(self.TakePassedTime());
        }
        return true;
    }

    /// <summary>Seconds since the last frame.</summary>
    double TakePassedTime()
    {
        var last = _lastFrame;
        _lastFrame = Stopwatch.GetTimestamp();
        return Math.Min(Stopwatch.GetElapsedTime(last, _lastFrame).TotalSeconds, LongestFrame);
    }

    /// <summary>Lets the game end by itself. When that takes too long, the signal does what it does to any program.</summary>
    static void QuitInstead(PosixSignalContext signal)
    {
        App.NoteEndDue();
        Thread.Sleep(TimeSpan.FromSeconds(App.LastMoment));   // .NET gives each of these signals a thread of its own
    }

    /// <summary>Shows the window in front of all others. Any thread may ask for it.</summary>
    public void ComeForward() => Push(SDL_EventType.SDL_EVENT_USER);

    static void Push(SDL_EventType type)
    {
        SDL_Event e = default;
        e.type = (uint)type;
        SDL_PushEvent(&e);
    }

    /// <summary>Lets something simple move in the window until the game, which another thread is starting, can take over.</summary>
    public void ShowUntil(Task game, Action<SKCanvas, double> draw)
    {
        var start = Stopwatch.GetTimestamp();
        for (var isFirst = true; isFirst || Task.WaitAny([game], OpeningFrame) < 0; isFirst = false)
        {
            ShowNow();
            if (isFirst)
            {
                StartTimes.Note("first picture");
                DeviceReader.StartControllers();
            }
        }
        game.GetAwaiter().GetResult();   // throws what went wrong
        (Graphics.Gpu, Graphics.Loader) = (_picture.Card, _picture.Loader);
        PictureLoader.Upload(ShowNow);

        void ShowNow()
        {
            FitPicture();   // the game itself hears of another size when it is there
            draw(_picture.Surface.Canvas, Stopwatch.GetElapsedTime(start).TotalSeconds);
            _picture.Show();
            SDL_PumpEvents();   // the game reads them when it is there
            if (SafeFile.IsDiskSilent && SDL_HasEvent(SDL_EventType.SDL_EVENT_QUIT))
                Environment.Exit(0);   // the game may never be there, and has nothing to save
        }
    }

    /// <summary>Runs and shows one frame that lasts the given seconds.</summary>
    public void RunFrame(double seconds)
    {
        // Not before: the game may have been started on another thread.
        (Graphics.Gpu, Graphics.Loader) = (_picture.Card, _picture.Loader);
        // A fast game takes several steps for each picture, so that none is longer than usual.
        var steps = Math.Max(1, (int)MathF.Ceiling(Speed / 2));
        for (var i = 1; i < steps; i++)
            GameLoop.Tick(seconds * Speed / steps);
        Graphics.Target = _picture.Surface;
        GameLoop.Tick(seconds * Speed / steps);
        Graphics.Target = null;
        if (Photographer.NextFile is { } file)
            Capture(file);
        _picture.Show();
        if (!Graphics.IsLive)
            StartTimes.Note("game");
        Graphics.IsLive = true;   // the first frame waits for its pictures, so that the game does not begin with an empty one
    }

    void WaitForNext(long start)
    {
        if (_look != Graphics.Look)
        {
            _look = Graphics.Look;
            _lastChange = start;
        }
        var isIdle = !App.HasFocus || Stopwatch.GetElapsedTime(_lastChange, start).TotalSeconds > StillTime;
        var rate = isIdle ? IdleRate : App.VerticalSync ? DisplayRate : Math.Max(App.TargetFrameRate, 1);
        _picture.SetSync(App.VerticalSync && App.HasFocus);
        var left = 1 / rate - Stopwatch.GetElapsedTime(start).TotalSeconds;
        if (isIdle)
            SDL_WaitEventTimeout(null, Math.Max((int)(left * 1000), 0));   // the player is answered at once
        // Waiting for the display does most of it; half a millisecond keeps the two from working against each other.
        else if (left > 0.0005)
            SDL_DelayPrecise((ulong)((left - 0.0005) * 1e9));
    }

    double DisplayRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window));
            return mode != null && mode->refresh_rate > 1 ? mode->refresh_rate : 60;
        }
    }

    /// <summary>Does what the system's events ask for. False when there were none.</summary>
    bool ReadEvents(int patience)
    {
        var any = false;
        FollowTextWish();
        FollowFullScreenWish();
        SDL_Event e;
        if (patience > 0 && SDL_WaitEventTimeout(&e, patience))
        {
            Handle(e);
            any = true;
        }
        while (SDL_PollEvent(&e))
        {
            Handle(e);
            any = true;
        }
        return any;
    }

    void Handle(in SDL_Event e)
    {
        switch ((SDL_EventType)e.type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                App.Quit();
                break;
            case SDL_EventType.SDL_EVENT_USER:
                SDL_ShowWindow(_window);   // it may have gone while the game saved at its end
                if (_isMinimized)
                    SDL_RestoreWindow(_window);
                SDL_RaiseWindow(_window);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                Measure();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                SetMinimized(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                SetMinimized(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN:
                KeepFullScreen(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                KeepFullScreen(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                App.RaiseFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                App.RaiseFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when IsFullScreenKey(e.key):
                if (!e.key.repeat)
                    SetFullScreen(!Screen.IsFullScreen);
                break;
            default:
                _devices.Read(e, SDL_GetWindowPixelDensity(_window), new(_picture.Margin.X, _picture.Margin.Y));
                break;
        }
    }

    static bool IsFullScreenKey(in SDL_KeyboardEvent key) => key.key == SDL_Keycode.SDLK_F11
        || key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;

    /// <summary>
    /// Shows a picture in the window's corner and in the task bar, once it has been drawn in the background. Windows takes both from the
    /// program itself, which has a smaller drawing for the corner.
    /// </summary>
    public void ShowIcon(Sprite sprite)
    {
        if (OperatingSystem.IsWindows() || sprite.Picture.Origin is not { } origin)
            return;
        Task.Run(() =>
        {
            var raster = PictureCache.GetOrDraw(origin, IconSize / Math.Max(sprite.Size.X, sprite.Size.Y));
            PictureCache.Save();
            MainThread.Post(() => SetIcon(raster));
        }).Forget();
    }

    void SetIcon(Raster raster)
    {
        fixed (uint* pixels = new uint[raster.Width * raster.Height])
        {
            raster.Unpack(pixels, raster.Width);
            var icon = SDL_CreateSurfaceFrom(
                raster.Width, raster.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)pixels, raster.Width * 4);
            SDL_SetWindowIcon(_window, icon);
            SDL_DestroySurface(icon);
        }
    }

    void SetFullScreen(bool full)
    {
        if (SDL_SetWindowFullscreen(_window, full))
            KeepFullScreen(full);
    }

    /// <summary>Remembers whether the game fills the display, for the game and its next start, whoever has changed it.</summary>
    static void KeepFullScreen(bool full)
    {
        if (Screen.IsFullScreen == full)
            return;
        Screen.NoteFullScreen(full);
        _ = full ? DiskWriter.Write(FullScreenMark, "") : DiskWriter.Delete(FullScreenMark);
    }

    void SetMinimized(bool minimized)
    {
        if (_isMinimized == minimized)
            return;
        _isMinimized = minimized;
        App.RaisePaused(minimized);
        if (minimized)
            Preferences.Save();
    }

    void FollowFullScreenWish()
    {
        if (Screen.FullScreenWish is { } full && full != Screen.IsFullScreen)
            SetFullScreen(full);
        Screen.FullScreenWish = null;
    }

    void FollowTextWish()
    {
        if (_isTextOn == DeviceEvents.WantsText)
            return;
        _isTextOn = DeviceEvents.WantsText;
        if (!_isTextOn)
        {
            SDL_StopTextInput(_window);
            return;
        }
        var (area, density) = (TextInput.Area, SDL_GetWindowPixelDensity(_window));
        var place = new SDL_Rect
        {
            x = (int)((area.X + _picture.Margin.X) / density),
            y = (int)((Screen.Height - area.YMax + _picture.Margin.Y) / density),
            w = (int)(area.Width / density),
            h = (int)(area.Height / density),
        };
        SDL_SetTextInputArea(_window, &place, 0);
        SDL_StartTextInput(_window);
    }

    void Measure()
    {
        if (FitPicture())
            Screen.SetSize(_picture.Size.Width, _picture.Size.Height, 96 * SDL_GetWindowDisplayScale(_window));
    }

    /// <summary>Gives the picture the size of the window. False while that has none.</summary>
    bool FitPicture()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(_window, &width, &height);
        if (width <= 0 || height <= 0)
            return false;
        if ((width, height) != _pictureSize)
            _picture.Resize(width, height);
        _pictureSize = (width, height);
        return true;
    }

    void Capture(string file)
    {
        Photographer.NextFile = null;
        using var now = _picture.Surface.Snapshot();
        using var pixels = now.ToRasterImage(true);
        Photographer.Keep(pixels, file);
    }

    public void Dispose()
    {
        Graphics.IsLive = false;
        App.WindowHider = null;
        (TextInput.ReadClipboard, TextInput.WriteClipboard) = (null, null);
        GameLoop.Reset();
        _picture.Dispose();
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
