using System.Runtime.CompilerServices;
using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Hangs the library's work into the frame: clocks and timers, the destruction of what was doomed, the order of
/// the interface. Also settles in which form values are stored. It happens by itself, before anything here is used
/// for the first time and whenever the game is reset.
/// </summary>
static class CoreStartup
{
#pragma warning disable CA2255 // Whoever forgot to call this would get timers that never end.
    [ModuleInitializer]
    internal static void Begin() => GameLoop.Extend(Install);
#pragma warning restore CA2255

    static void Install()
    {
        TimeTools.RegisterCoreTimers();
        SceneObjectDoomExtensions.RegisterCoreUpdates();
        SceneObjectSorterHelper.RegisterSorterWork();
        ConvertersInstaller.Initialize();
    }
}
