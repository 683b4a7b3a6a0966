namespace Varnholt.Tools;

/// <summary>
/// Hangs the library's work into the frame: clocks and timers, the destruction of what was doomed, the order of
/// the interface. Also settles in which form values are stored. The program calls it once, before the first scene,
/// and again after each reset of the game.
/// </summary>
public static class CoreStartup
{
    public static void Install()
    {
        TimeTools.RegisterCoreTimers();
        SceneObjectDoomExtensions.RegisterCoreUpdates();
        SceneObjectSorterHelper.RegisterSorterWork();
        ConvertersInstaller.Initialize();
    }
}
