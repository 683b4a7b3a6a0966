using System.Collections;

namespace Varnholt.Tools;

public static class RoutineTools
{
    /// <summary>A routine whose failure is logged and reported instead of reaching who runs it. It ends there.</summary>
    /// <param name="factory">Makes the steps when the first one is due; without steps the routine ends at once.</param>
    public static IEnumerator CreateSafe(Func<IEnumerator?>? factory, Action<Exception>? onError = null)
    {
        IEnumerator? steps = null;
        try
        {
            while (Advance(ref steps, factory, onError))
                yield return steps!.Current;
        }
        finally
        {
            (steps as IDisposable)?.Dispose();
        }
    }

    static bool Advance(ref IEnumerator? steps, Func<IEnumerator?>? factory, Action<Exception>? onError)
    {
        try
        {
            steps ??= factory?.Invoke();
            return steps != null && steps.MoveNext();
        }
        catch (Exception error)
        {
            Prod.LogException(error);
            onError?.Invoke(error);
            return false;
        }
    }
}
