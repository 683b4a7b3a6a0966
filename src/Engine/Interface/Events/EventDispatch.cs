namespace Engine;

/// <summary>Brings an event to the nearest object upward that handles it. A handler that fails is logged.</summary>
public static class EventDispatch
{
    /// <summary>The nearest object, upward from here, with an enabled handler of this kind.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class, IEventHandler
    {
        if (!from.IsAlive())
            return null;
        for (Transform? t = from.Transform; t != null; t = t.Parent)
            if (Handles<T>(t.SceneObject))
                return t.SceneObject;
        return null;
    }

    /// <summary>Tells the nearest handler, and says which object that was.</summary>
    public static SceneObject? SendUp<T>(SceneObject? from, PointerEvent e, Action<T, PointerEvent> call) where T : class, IEventHandler
    {
        var handler = FindHandler<T>(from);
        Send(handler, e, call);
        return handler;
    }

    /// <summary>Tells all handlers of this very object. False when it has none.</summary>
    public static bool Send<T, TEvent>(SceneObject? to, TEvent e, Action<T, TEvent> call) where T : class, IEventHandler
    {
        if (!to.IsAlive() || !to.IsActive)
            return false;
        var components = to.Components;
        var told = false;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not T handler || components[i] is Behaviour { IsActiveAndEnabled: false })
                continue;
            told = true;
            try
            {
                call(handler, e);
            }
            catch (Exception error)
            {
                Log.Exception(error, components[i]);
            }
        }
        return told;
    }

    static bool Handles<T>(SceneObject o) where T : class
    {
        var components = o.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T && components[i] is not Behaviour { IsActiveAndEnabled: false })
                return true;
        return false;
    }
}
