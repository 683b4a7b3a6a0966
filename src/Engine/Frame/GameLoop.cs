namespace Engine;

/// <summary>
/// Runs the game frame by frame. The same frame runs in a window, without one, and stepped by a test.
/// Each part of the engine hangs its work into the tree of steps; game code can do so too.
/// </summary>
public static class GameLoop
{
    /// <summary>The most fixed steps that a frame makes up for. Time beyond that is dropped.</summary>
    const int MostFixedSteps = 8;

    static FrameStep _steps = BuildDefault();
    static Action[] _before = [], _fixed = [], _after = [];
    static readonly List<Action> _resets = [], _extensions = [];

    static GameLoop() => Flatten();

    /// <summary>The whole frame. A new tree takes effect with the next frame.</summary>
    public static FrameStep Steps
    {
        get => _steps;
        set
        {
            _steps = value;
            Flatten();
        }
    }

    internal static bool IsInFrame { get; private set; }

    /// <summary>Runs one frame that lasts the given seconds.</summary>
    public static void Tick(double seconds)
    {
        MainThread.Enter();
        var before = _before;
        var fixedSteps = _fixed;
        var after = _after;
        var hadQuit = App.IsQuitting;
        IsInFrame = true;
        Time.BeginFrame(seconds);
        Run(before);
        RunFixedSteps(fixedSteps);
        Run(after);
        IsInFrame = false;
        if (App.IsQuitting && !hadQuit)
            App.End();
    }

    /// <summary>Runs frames of equal length for the given time: what tests and headless games call.</summary>
    public static void Play(double seconds, double frame = 1.0 / 60)
    {
        var frames = (int)Math.Round(seconds / frame);
        for (var i = 0; i < frames; i++)
            Tick(frame);
    }

    static void RunFixedSteps(Action[] steps)
    {
        if (Time.Scale == 0)
            return;
        for (var done = 0; Time.FixedNow + Time.FixedStep <= Time.Now + 1e-6; done++)
        {
            if (done == MostFixedSteps || Time.Scale == 0)
            {
                Time.SkipFixedTo(Time.Now);
                return;
            }
            Time.BeginFixedStep();
            Run(steps);
            Time.EndFixedStep();
        }
    }

    static void Run(Action[] steps)
    {
        foreach (var step in steps)
        {
            try
            {
                step();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    /// <summary>Registers how a part of the program returns to its first state when the game starts anew. Any thread may do so.</summary>
    public static void OnReset(Action reset)
    {
        lock (_resets)
            _resets.Add(reset);
    }

    /// <summary>Hangs something into the frame: now, and again whenever the game starts anew.</summary>
    public static void Extend(Action install)
    {
        lock (_resets)
            _extensions.Add(install);
        install();
    }

    /// <summary>
    /// Returns to an empty game: every object destroyed, every clock at zero, every listener gone.
    /// Tests start with this, and so does a game that restarts itself.
    /// </summary>
    public static void Reset()
    {
        MainThread.Enter();
        Scenes.Reset();
        Action[] resets, extensions;
        lock (_resets)
            (resets, extensions) = ([.. _resets], [.. _extensions]);
        foreach (var reset in resets)
            reset();
        DiskWriter.Finish(App.PatienceAtEnd());
        Routines.Reset();
        Wait.Reset();
        MainThread.Reset();
        App.Reset();
        Time.Reset();
        Log.Reset();
        Steps = BuildDefault();
        foreach (var extension in extensions)
            extension();
    }

    static FrameStep BuildDefault() => new(typeof(GameLoop), null,
        new(typeof(FrameSteps.Events), Input.Update,
            new FrameStep(typeof(InterfaceCamera), InterfaceCamera.FitAll)),   // who copies its view in this frame has that of the new size
        new(typeof(FrameSteps.Fixed), null,
            new(typeof(FrameSteps.Fixed.Components), Behaviours.FixedUpdate),
            new(typeof(FrameSteps.Fixed.Physics), Colliders.Update),
            new(typeof(FrameSteps.Fixed.Waits), Wait.RunFixed)),
        new(typeof(FrameSteps.Update), Colliders.ShowBodies,
            new(typeof(FrameSteps.Update.Waits), Wait.RunUpdate),
            new(typeof(FrameSteps.Update.Components), Behaviours.Update),
            new(typeof(FrameSteps.Update.Routines), Routines.Update),
            new(typeof(FrameSteps.Update.Tweens), Tweens.Update),
            new(typeof(FrameSteps.Update.Animators), Animators.Update)),
        new(typeof(FrameSteps.Late), null,
            new(typeof(FrameSteps.Late.Components), Behaviours.LateUpdate),
            new(typeof(FrameSteps.Late.Waits), Wait.RunLate)),
        new(typeof(FrameSteps.AfterUpdates), null,
            new(typeof(FrameSteps.AfterUpdates.FrameReady), null),
            new(typeof(FrameSteps.AfterUpdates.Destroy), Doomed.DestroyAll),
            new(typeof(FrameSteps.AfterUpdates.ScreenSize), Canvas.FitAll),   // whoever hears of the new size finds canvases of it
            new(typeof(FrameSteps.AfterUpdates.Layout), LayoutRebuild.Run),
            new(typeof(FrameSteps.AfterUpdates.Sound), SoundSystem.Update),
            new(typeof(FrameSteps.AfterUpdates.Waits), Wait.RunAfterUpdates)),
        new(typeof(FrameSteps.Draw), Graphics.DrawFrame),
        new(typeof(FrameSteps.End), null,
            new(typeof(FrameSteps.End.Waits), Wait.RunEndOfFrame),
            new(typeof(FrameSteps.End.Destroy), Doomed.DestroyAll)));

    static void Flatten()
    {
        var before = new List<Action>();
        var fixedSteps = new List<Action>();
        var after = new List<Action>();
        var current = before;
        foreach (var step in _steps.Children)
        {
            if (step.Id == typeof(FrameSteps.Fixed))
            {
                Collect(step, fixedSteps);
                current = after;
            }
            else
                Collect(step, current);
        }
        _before = [.. before];
        _fixed = [.. fixedSteps];
        _after = [.. after];
    }

    static void Collect(FrameStep step, List<Action> into)
    {
        if (step.Run != null)
            into.Add(step.Run);
        foreach (var child in step.Children)
            Collect(child, into);
    }
}
