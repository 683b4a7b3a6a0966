using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Hangs the library's work into the frame: clocks and timers, the destruction of what was doomed, the order of
/// the interface. Also settles in which form values are stored. The program calls it once, before the first scene,
/// and again after each reset of the game.
/// </summary>
public static class CoreStartup
{
    static bool _isInstalled;

    static CoreStartup() => GameLoop.OnReset(static () => _isInstalled = false);

    public static void Install()
    {
        if (_isInstalled)
            return;
        _isInstalled = true;
        TimeTools.RegisterCoreTimers();
        SceneObjectDoomExtensions.RegisterCoreUpdates();
        SceneObjectSorterHelper.RegisterSorterWork();
        ConvertersInstaller.Initialize();
    }
}
