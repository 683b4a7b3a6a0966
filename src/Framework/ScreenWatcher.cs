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
    static Vector4 _insets;

    static ScreenWatcher() => GameLoop.OnReset(static () => (_width, Height, _orientation, _insets) = (1, 1, Orientation.Unknown, default));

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
            (_orientation, _insets) = (orientation, Screen.Insets);
            CoreHub.Events.OnScreenResolutionSwitched.Invoke(change);
            CoreHub.Events.OnScreenSafeZoneChanged.Invoke();
        }
        if (_orientation == orientation && _insets == Screen.Insets)
            return;
        (_orientation, _insets) = (orientation, Screen.Insets);
        CoreHub.Events.OnScreenSafeZoneChanged.Invoke();
    }
}
