using Engine;

namespace SVCore;

/// <summary>Gives states and contexts short ways to other states and contexts.</summary>
public abstract class NavigatingBehaviour : Behaviour
{
    /// <summary>Shows the context with the next flush, and loads it if need be.</summary>
    protected static T Activate<T>(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) where T : BaseContext =>
        CoreHub.ContextManager.Activate<T>(flags, callback, onStateChanged);

    protected static void Deactivate<T>(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) where T : BaseContext =>
        CoreHub.ContextManager.Deactivate<T>(flags, callback, onStateChanged);

    protected static T GetContext<T>() where T : BaseContext => CoreHub.ContextManager.Get<T>();

    protected static bool Contains<T>() where T : BaseContext => CoreHub.ContextManager.Contains<T>();

    protected static void Flush(Action? callback = null) => CoreHub.ContextManager.Flush(callback);

    protected static T GetState<T>() where T : BaseState => CoreHub.States.Get<T>();

    /// <inheritdoc cref="StatesManager.Open{T}()"/>
    protected static void OpenState<T>() where T : BaseState => CoreHub.States.Open<T>();

    /// <inheritdoc cref="StatesManager.Open{T}(IRestorableStateData)"/>
    protected static void OpenState<T>(IRestorableStateData data) where T : BaseRestorableState => CoreHub.States.Open<T>(data);

    protected static void SwitchState<T>(bool addToStack = false, Action<T>? callback = null) where T : BaseState =>
        CoreHub.States.Switch(addToStack, callback);

    protected static void SwitchToMainMenu(bool addToStack = false, Action<BaseState>? callback = null) =>
        CoreHub.States.SwitchToMainMenu(addToStack, callback);

    protected static void RemoveStateFromStack<T>() where T : BaseState => CoreHub.States.RemoveStateFromStack<T>();

    /// <summary>Sets the record from which the state is built when it is next entered.</summary>
    protected static void SetStateData<T>(IRestorableStateData? data) where T : BaseRestorableState => CoreHub.States.SetStateData<T>(data);
}
