using Engine;

namespace Varnholt.Tools;

/// <summary>Gives memory back at moments when nobody minds a short stop.</summary>
public static class MemoryUtils
{
    /// <param name="aggressiveMode">Also waits until what is no longer needed has cleaned up after itself.</param>
    public static void Clear(bool waitForNextFrame, bool aggressiveMode)
    {
        if (waitForNextFrame)
            ClearRoutine(aggressiveMode).Forget();
        else
            ClearAll(aggressiveMode);
    }

    /// <summary>Gives memory back in the next frame.</summary>
    public static async Task ClearRoutine(bool aggressiveMode)
    {
        await Wait.NextFrame();
        ClearAll(aggressiveMode);
    }

    public static void ClearAll(bool aggressiveMode)
    {
        GC.Collect();
        if (!aggressiveMode)
            return;
        GC.WaitForPendingFinalizers();
        GC.Collect();
        GC.WaitForPendingFinalizers();
    }
}
