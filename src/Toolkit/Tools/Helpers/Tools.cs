namespace Varnholt.Tools.ArrayExtensions;

/// <summary>
/// Scratch buffers that the array operations share, so that they allocate nothing. Their content means
/// nothing between two calls; whoever needs more room replaces a buffer by a longer one. Main thread only.
/// </summary>
public static class Tools
{
    public static bool[] PreCache = new bool[100];

    public static int[] PreCacheInt = new int[100];
}
