using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Tells when the screen has got another size or shape. It looks late in every frame, with or without a root.</summary>
static class ScreenWatcher
{
    enum Orientation
    {
        Upright = 1,
        Wide = 3,

        /// <summary>The value before the first look, which therefore always sees a change.</summary>
        Unknown = 5,
    }

    static int _width = 1;
    static Orientation _orientation = Orientation.Unknown;
    static Vector4 _insets;

    static ScreenWatcher() => GameLoop.OnReset(static () =>
    {
        _width = 1;
        Height = 1;
        _orientation = Orientation.Unknown;
        _insets = default;
    });

    public static int Height { get; private set; } = 1;

    public static float InverseHeight => 1f / Height;

    public static void Install()
    {
        var loop = GameLoop.Steps;
        UpdateLoopUtils.SetAfter<FrameSteps.AfterUpdates.ScreenSize>(ref loop, Look, typeof(CoreBehaviour));
        GameLoop.Steps = loop;
    }

    public static void Measure()
    {
        _width = Screen.Width;
        Height = Screen.Height;
    }

    static void Look()
    {
        var orientation = Screen.Width >= Screen.Height ? Orientation.Wide : Orientation.Upright;
        var hasNewSize = _width != Screen.Width || Height != Screen.Height;
        if (!hasNewSize && _orientation == orientation && _insets == Screen.Insets)
            return;
        var change = new CoreEventArgs.ResolutionArgs(_width, Height, Screen.Width, Screen.Height);
        Measure();
        _orientation = orientation;
        _insets = Screen.Insets;
        if (hasNewSize)
            CoreHub.Events.OnScreenResolutionSwitched.Invoke(change);
        CoreHub.Events.OnScreenSafeZoneChanged.Invoke();
    }
}
