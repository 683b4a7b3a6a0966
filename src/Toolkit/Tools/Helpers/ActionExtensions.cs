using Engine;

namespace Varnholt.Tools.ActionExtensions;

/// <summary>
/// Calls listeners so that a failing one is logged and never stops the code that notified it.
/// A chain of listeners counts as one call: those after the failing one are skipped, unless each is called by itself.
/// </summary>
public static class ActionExtensions
{
    /// <summary>Calls all listeners of a chain, whatever becomes of the others.</summary>
    public static void CallEach(this Action? chain)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(chain))
            listener.TryCatchCall();
    }

    /// <inheritdoc cref="CallEach(Action?)"/>
    public static void CallEach<T>(this Action<T>? chain, T argument)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(chain))
            listener.TryCatchCall(argument);
    }

    public static void TryCatchCall(this Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    public static void TryCatchCall<T>(this Action<T>? action, T argument)
    {
        try
        {
            action?.Invoke(argument);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    public static void TryCatchCall<T1, T2>(this Action<T1, T2>? action, T1 argument1, T2 argument2)
    {
        try
        {
            action?.Invoke(argument1, argument2);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    public static void TryCatchCall<T1, T2, T3>(this Action<T1, T2, T3>? action, T1 argument1, T2 argument2, T3 argument3)
    {
        try
        {
            action?.Invoke(argument1, argument2, argument3);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }
}
