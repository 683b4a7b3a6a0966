using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Watches the safe area, which is the part of the screen that nothing covers, and applies it to all registered rectangles just before the
/// interface is laid out: once when they are registered, and whenever it changes.
/// </summary>
public static class SafeAreaSystem
{
    static readonly HashSet<SafeAreaSupport> _pending = [], _registered = [];
    static Rect _safeArea;   // fractions of the screen

    static SafeAreaSystem() => GameLoop.OnReset(static () =>
    {
        _pending.Clear();
        _registered.Clear();
        _safeArea = default;
    });

    /// <summary>Begins to watch the safe area. Call this once before the first scene.</summary>
    public static void RegisterSystem()
    {
        var loop = GameLoop.Steps;
        UpdateLoopUtils.SetBefore<FrameSteps.AfterUpdates.Layout>(ref loop, Step, typeof(SafeAreaSystem));
        GameLoop.Steps = loop;
    }

    public static void Register(SafeAreaSupport support) => _pending.Add(support);

    public static void Unregister(SafeAreaSupport support)
    {
        _pending.Remove(support);
        _registered.Remove(support);
    }

    /// <summary>Applies the safe area again, because the settings of the support have changed.</summary>
    public static void Reapply(SafeAreaSupport support)
    {
        Unregister(support);
        Register(support);
    }

    static void Step()
    {
        var (area, size) = (Screen.SafeArea, Screen.Size);
        var safeArea = new Rect(area.X / size.X, area.Y / size.Y, area.Width / size.X, area.Height / size.Y);
        if (safeArea != _safeArea)
        {
            _safeArea = safeArea;
            foreach (var support in _registered)
                support.Apply(safeArea);
        }
        if (_pending.Count == 0)
            return;
        foreach (var support in _pending)
        {
            support.Apply(safeArea);
            _registered.Add(support);
        }
        _pending.Clear();
    }
}
