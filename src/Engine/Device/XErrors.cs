using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Errors of the X window system, which many Linux desktops use. Its library ends the program at the first one, such as a graphics driver
/// that does not fit, although the game can do without what was refused.
/// </summary>
static unsafe class XErrors
{
    /// <summary>Lets the game go on after errors. Whoever has asked for something finds out that he did not get it.</summary>
    public static void Outlive()
    {
        if (SDL_GetCurrentVideoDriver() == "x11")
            SetHandler(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Ignore(nint display, nint error) => 0;

    [DllImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    static extern nint SetHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}
