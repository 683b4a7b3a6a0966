using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Announces when the screen has got another size or shape. It runs late in every frame, with or without a root.</summary>
static class ScreenWatcher
{
    enum Orientation
    {
        Upright = 1,
        Wide = 3,

        /// <summary>No screen has it, so that the first look always sees a change.</summary>
        Unknown = 5,
    }

    static int _width = 1;
    static Orientation _orientation = Orientation.Unknown;

    static ScreenWatcher() => GameLoop.OnReset(static () => (_width, Height, _orientation) = (1, 1, Orientation.Unknown));

    public static int Height { get; private set; } = 1;

    public static float InverseHeight => 1f / Height;

    public static void Install()
    {
        var loop = GameLoop.Steps;
        UpdateLoopUtils.SetAfter<FrameSteps.AfterUpdates.ScreenSize>(ref loop, Look, typeof(CoreBehaviour));
        GameLoop.Steps = loop;
    }

    public static void Measure() => (_width, Height) = (Screen.Width, Screen.Height);

    static void Look()
    {
        var orientation = Screen.Width >= Screen.Height ? Orientation.Wide : Orientation.Upright;
        if (_width != Screen.Width || Height != Screen.Height)
        {
            var change = new CoreEventArgs.ResolutionArgs(_width, Height, Screen.Width, Screen.Height);
            Measure();
            _orientation = orientation;
            CoreHub.Events.OnScreenResolutionSwitched.Invoke(change);
            CoreHub.Events.OnScreenSafeZoneChanged.Invoke();
        }
        if (_orientation == orientation) return;
        _orientation = orientation;
        CoreHub.Events.OnScreenSafeZoneChanged.Invoke();
    }
}
