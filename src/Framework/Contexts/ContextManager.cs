/*
 * Collects requests to show or hide contexts and carries them out together in Flush, which
 * OnUpdate calls in a frame that finds requests waiting. Activate loads a missing context at once
 * but only queues its showing. ProcessQueue hands each queued request to its context or parks it
 * in _delayedContextActions; WaitForAnimations carries out the parked ones when nothing moves and
 * then runs the flush callbacks. _loadedContexts is the register that all of this goes by, and
 * _flagsToPreload names the classes that RefreshLoaded must keep or load. UpdateShadow then places
 * the modal shadow under the topmost window that wants it.
 */
using System.Collections;
using System.Linq;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Loads, shows and hides all windows and shared data. Everybody names a context by its class; the manager finds it or loads it by that
/// name. Requests wait for the next flush, so that several requests of one frame become one.
/// </summary>
public sealed class ContextManager : Behaviour, IContentCheck
{
    const string ContextSuffix = "Context";

    /// <summary>
    /// Paths are joined as plain strings, so this one must end with a slash: with the default, a
    /// class OptionsContext gives "Prefabs/UI/Options".
    /// </summary>
    [Authored] string _uiPrefabsRootPath = "Prefabs/UI/";
    [Authored] string _dataContextsRootPath = "Prefabs/Data/";
    /// <summary>
    /// Searched in this order after the root folder itself. Each entry needs its own closing slash:
    /// "Shop/" leads to "Prefabs/UI/Shop/Options".
    /// </summary>
    [Authored] List<string> _subDirectories = [];
    /// <summary>
    /// A root left empty is replaced by the manager's own transform.
    /// </summary>
    [Authored] Transform? _root2D, _root3D, _dataRoot;
    [Authored] ModalShadow? _shadow2D;
    [Authored] Camera? _camera2D;
    /// <summary>
    /// Holds one context per class, under the exact class that was asked for when it was loaded.
    /// </summary>
    readonly Dictionary<Type, BaseContext> _loadedContexts = [];
    /// <summary>
    /// The order matters: RefreshLoaded turns the position in this list into the sibling index.
    /// </summary>
    readonly List<Type> _flagsToPreload = [];
    readonly List<ContextAction> _contextActions = [];
    /// <summary>
    /// Requests with AfterAllAnimations, taken out of the queue by a flush but not yet carried out.
    /// </summary>
    readonly List<ContextAction> _delayedContextActions = [];
    readonly List<Action> _flushCallbacks = [];
    List<SceneObjectSorter> _sorters = [];
    Routine? _animationsCoroutine;

    /// <summary>
    /// Raised for each state the context reports, before the onStateChanged of the request itself.
    /// Shared data raises it too, straight from Load.
    /// </summary>
    public event Action<BaseContext, ContextActionState>? OnContextActivate;

    public event Action<BaseContext, ContextActionState>? OnContextDeactivate;

    /// <summary>
    /// Raised when the context can already be found in the register, but before shared data is
    /// activated.
    /// </summary>
    public event Action<BaseContext>? OnContextLoad;

    /// <summary>The object below which windows are drawn.</summary>
    public Transform Root2D => _root2D ?? Transform;

    public Transform Root3D => _root3D ?? Transform;

    /// <summary>Shows the context with the next flush, and loads it if need be. Null when it cannot be loaded.</summary>
    public T Activate<T>(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) where T : BaseContext =>
        (Activate(typeof(T), flags, callback, onStateChanged) as T)!;

    /// <summary>
    /// Only the class of the instance counts: the context registered under that class is the one
    /// shown.
    /// </summary>
    public BaseContext? Activate(BaseContext context, ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) => Activate(context.GetType(), flags, callback, onStateChanged);

    /// <summary>
    /// The context is returned even when the request is refused; in that case neither callback is
    /// kept or called.
    /// </summary>
    public BaseContext? Activate(Type type, ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null)
    {
        var context = _loadedContexts.GetValueOrDefault(type);
        if (context != null && !CanFlagContext(context, ContextActionType.Activate, flags))
            return context;
        if (context == null && IsData(type))
        {
            Prod.LogWarning("Data context can not be managed!", this);
            context = FindDerived(type);
        }
        if (context == null)
        {
            context = Load(type);
            if (context == null)
                return null;
            // Reached only for a context loaded by this call; one that Preload loaded earlier is
            // not marked here.
            context.SetManaged(true);
        }
        FlagContext(context, ContextActionType.Activate, flags, type, callback, onStateChanged);
        // Children get the flags but not the callbacks, so the caller hears of the parent alone.
        // The recursion reaches grandchildren as well.
        foreach (var child in ChildrenOf(context))
            Activate(child.GetType(), flags);
        return context;
    }

    /// <summary>Hides the context with the next flush.</summary>
    public void Deactivate<T>(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) where T : BaseContext =>
        Deactivate(typeof(T), flags, callback, onStateChanged);

    public void Deactivate(BaseContext context, ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) => Deactivate(context.GetType(), flags, callback, onStateChanged);

    public void Deactivate(Type type, ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null)
    {
        // For shared data a loaded derived class goes before the exact one; windows are found by
        // their exact class only.
        var context = (IsData(type) ? FindDerived(type) : null) ?? _loadedContexts.GetValueOrDefault(type);
        if (context == null)
            return;
        // Children are asked first, so they are queued ahead of a parent not queued before, and
        // they are hidden even if KeepVisible then holds the parent back.
        foreach (var child in ChildrenOf(context))
            Deactivate(child.GetType(), flags);
        if ((context.Flags & ContextFlags.KeepVisible) != 0)
            return;
        if (CanFlagContext(context, ContextActionType.Deactivate, flags))
            FlagContext(context, ContextActionType.Deactivate, flags, type, callback, onStateChanged);
    }

    /// <summary>Loads the context and keeps it through the switch to the state that asks for it.</summary>
    public T Preload<T>(ContextFlags flags = ContextFlags.None) where T : BaseContext => (Preload(typeof(T), flags) as T)!;

    public BaseContext? Preload(Type type, ContextFlags flags = ContextFlags.None)
    {
        // A repeated request keeps the first position in the list. The class is noted before
        // loading, so RefreshLoaded tries again if the load fails now.
        if (!_flagsToPreload.Contains(type))
            _flagsToPreload.Add(type);
        var context = _loadedContexts.GetValueOrDefault(type) ?? Load(type);
        context?.Preload(flags);
        return context;
    }

    public void ClearPreload() => _flagsToPreload.Clear();

    /// <summary>The loaded context of this class or of a derived one. Shared data is loaded when it is first asked for.</summary>
    public new T Get<T>() where T : BaseContext => (Get(typeof(T)) as T)!;

    /// <summary>
    /// A window that is not loaded gives null. Shared data goes through Preload and so also lands
    /// in _flagsToPreload, which carries it through RefreshLoaded until ClearPreload is called.
    /// </summary>
    public BaseContext? Get(Type type) =>
        _loadedContexts.GetValueOrDefault(type) ?? FindDerived(type) ?? (IsData(type) ? Preload(type) : null);

    /// <summary>Like <see cref="Get(Type)"/>, and the context stays loaded until the game ends.</summary>
    public BaseContext? Keep(Type type)
    {
        var context = Get(type);
        context?.SetOwnFlags(context.Flags | ContextFlags.KeepAlive);
        return context;
    }

    public bool Contains<T>() where T : BaseContext => Contains(typeof(T));

    /// <summary>
    /// Looks for the exact class, whereas Get also accepts a derived one.
    /// </summary>
    public bool Contains(Type type) => _loadedContexts.ContainsKey(type);

    public bool ContainsActionFlag<T>(ContextActionType actionType) where T : BaseContext => ContainsActionFlag(typeof(T), actionType);

    /// <summary>True while a request of this kind waits for the next flush.</summary>
    public bool ContainsActionFlag(Type type, ContextActionType actionType)
    {
        // Requests parked until the animations end are no longer in this list and do not count.
        foreach (var action in _contextActions)
            if (action.ContextType == type && action.ActionType == actionType)
                return true;
        return false;
    }

    public List<BaseContext> GetAllActivated() => [.. _loadedContexts.Values.Where(static c => c.IsActivated)];

    public void RemoveContextFromLoaded(BaseContext context)
    {
        // The instance is compared as well, so that a context which has been replaced cannot
        // remove its successor of the same class.
        if (_loadedContexts.GetValueOrDefault(context.GetType()) == context)
            _loadedContexts.Remove(context.GetType());
    }

    /// <summary>Lets the context be hidden and unloaded again like any other.</summary>
    public void RemoveFlags<T>() where T : BaseContext => _loadedContexts.GetValueOrDefault(typeof(T))?.SetOwnFlags(ContextFlags.None);

    public void BringToFront<T>() where T : BaseContext => BringToFront(typeof(T));

    public void BringToFront(Type type) => FindSortable(type)?.BringToFront();

    public void SendToBack<T>() where T : BaseContext => SendToBack(typeof(T));

    public void SendToBack(Type type) => FindSortable(type)?.SendToBack();

    public void DeinitializeBeforeGameRestart()
    {
        // The loop runs over a copy, because a context may load others while it is called, and
        // adding to a dictionary breaks a running enumeration. Contexts loaded meanwhile are not
        // visited.
        foreach (var context in _loadedContexts.Values.ToArray())
            context.DeinitializeBeforeGameRestart();
    }

    public void ReinitializeAfterGameRestart()
    {
        foreach (var context in _loadedContexts.Values.ToArray())
            context.ReinitializeAfterGameRestart();
    }

    /// <summary>Takes a layer of colour out of the modal shadow, for example one that another effect adds.</summary>
    public void SubtractFromShadow(Color color)
    {
        _shadow2D?.SubtractColor(color);
        UpdateShadow();
    }

    public void ResetShadowColor() => SubtractFromShadow(default);

    /// <summary>Hides all visible contexts that are not preloaded. Requests that still wait are dropped.</summary>
    public void FlagContextsIfNotPreloaded()
    {
        // Must come before the loop, which fills the same queue anew. The callbacks of the dropped
        // requests are not called.
        _contextActions.Clear();
        foreach (var (type, context) in _loadedContexts.ToArray())
            if (context is { IsActivated: true, IsVisible: true, ProcessedActionType: ContextActionType.None } && !IsPreloaded(type))
                Deactivate(type);
    }

    /// <summary>
    /// Unloads contexts that nobody keeps, loads those that are to be preloaded, and puts these into the order in which they were asked
    /// for.
    /// </summary>
    public void RefreshLoaded()
    {
        foreach (var (type, context) in _loadedContexts.ToArray())
        {
            if ((context.Flags & ContextFlags.KeepAlive) != 0 || _flagsToPreload.Contains(type))
                continue;
            context.SceneObject.Destroy();
            // Taken out of the register at once, so that the loop below sees a preloaded class as
            // missing only if it really is, and Get no longer finds the destroyed context.
            _loadedContexts.Remove(type);
        }
        // A copy again: a context that asks for shared data while it loads makes Get append to
        // this list.
        foreach (var type in _flagsToPreload.ToArray())
            if (!_loadedContexts.ContainsKey(type))
                Load(type);
        // Goes upwards, so that placing one context does not shift those already placed. Windows
        // A, B and C, asked for in this order, get 0, 1 and 2. Contexts in the world keep their
        // place, but still use up a number.
        for (var i = 0; i < _flagsToPreload.Count; i++)
            if (_loadedContexts.GetValueOrDefault(_flagsToPreload[i]) is { } context and not I3DContext)
                context.Transform.SiblingIndex = i;
    }

    /// <summary>Carries out all requests now.</summary>
    /// <param name="callback">Called when no window moves any more; before this method returns if none moves now.</param>
    public void Flush(Action? callback = null)
    {
        // Read before the queue is processed: it tells whether a waiting routine already exists
        // that will take care of whatever this flush adds.
        var isAnimating = _animationsCoroutine is { IsRunning: true };
        if (_contextActions.Count == 0)
        {
            if (callback == null)
                return;
            if (!isAnimating)
            {
                callback();
                return;
            }
            // Removing it first makes a callback that is passed again during the wait run once, at
            // its latest position.
            _flushCallbacks.Remove(callback);
            _flushCallbacks.Add(callback);
            return;
        }
        // Carrying out a request may raise new ones, for example from a callback. They are handled
        // in further rounds until the queue stays empty.
        while (_contextActions.Count > 0)
            ProcessQueue();
        // Sorted only after the whole queue is done, when it is settled which windows have come
        // and gone.
        foreach (var sorter in _sorters)
            sorter.Sort();
        if (callback != null)
            _flushCallbacks.Add(callback);
        // The running routine reads the parked requests and the callbacks when the movement ends,
        // so it picks up the new ones too.
        if (isAnimating)
            return;
        var routine = Run(WaitForAnimations());
        if (routine.IsRunning)
            _animationsCoroutine = routine;   // a routine that was over at once may have started another one, which must not be overwritten
    }

    /// <summary>Loads the template of a context from the folder of its kind.</summary>
    public T? LoadTemplate<T>(string name) where T : BaseContext => LoadTemplate(typeof(T), name) as T;

    /// <summary>Reports windows that could never be shown, because they have no template.</summary>
    public void CheckContent(Action<string> report)
    {
        foreach (var type in ContentTypes.All(typeof(BaseContext)))
        {
            // Shared data needs no template, since LoadData can build it from the class alone.
            if (IsData(type))
                continue;
            // Only the first address that exists is examined, because FindWindowTemplate also
            // stops there. If none exists, the report names the address in the root folder.
            if (AddressesOf(type).FirstOrDefault(Assets.Exists) is not { } address)
                report($"{type.Name} has no template \"{AddressesOf(type).First()}\"");
            else if (Assets.Template(address)?.Get(type) == null)
                report($"\"{address}\" has no {type.Name} on its root");
        }
    }

    /// <summary>
    /// The sorters are gathered once, including those on inactive objects; a flush sorts no others.
    /// </summary>
    protected override void OnWake() => _sorters = GetAllInChildren<SceneObjectSorter>(includeInactive: true);

    protected override void OnUpdate()
    {
        if (_contextActions.Count > 0)
            Flush();
        UpdateShadow();
    }

    void ProcessQueue()
    {
        // Emptied before anything is carried out, so that requests raised on the way form the next
        // round and do not disturb this loop.
        var actions = _contextActions.ToArray();
        _contextActions.Clear();
        foreach (var action in actions)
        {
            // An earlier request for the same context may still wait for the animations. The latest one counts.
            _delayedContextActions.RemoveAll(delayed => delayed.ContextType == action.ContextType);
            // Parked even when nothing moves. In that case the routine started at the end of the
            // same Flush carries it out without waiting a frame.
            if ((action.ActionFlags & ContextActionFlags.AfterAllAnimations) != 0)
                _delayedContextActions.Add(action);
            else
                Process(action);
        }
    }

    void Process(ContextAction action)
    {
        // The context may have been unloaded since the request was made. The request then lapses
        // without calling its callbacks.
        if (!_loadedContexts.TryGetValue(action.ContextType, out var context))
            return;
        try
        {
            if (action.ActionType == ContextActionType.Activate)
                context.Activate(action.ActionFlags, action.Callback, TellActivate);
            else
                context.Deactivate(action.ActionFlags, action.Callback, TellDeactivate);
        }
        catch (Exception error)
        {
            // A broken window must not keep the others, or a change of state, from going on.
            CoreHub.Log(error);
        }

        void TellActivate(ContextActionState state)
        {
            OnContextActivate?.Invoke(context, state);
            action.OnStateChanged?.Invoke(state);
        }

        void TellDeactivate(ContextActionState state)
        {
            OnContextDeactivate?.Invoke(context, state);
            action.OnStateChanged?.Invoke(state);
        }
    }

    IEnumerator WaitForAnimations()
    {
        // A parked request that is carried out may start a new movement or lead to more parked
        // ones, so the wait repeats until both are over.
        do
        {
            while (IsAnythingAnimated())
                yield return null;
            var delayed = _delayedContextActions.ToArray();
            _delayedContextActions.Clear();
            // Goes straight to Process and not through the queue, where AfterAllAnimations would
            // park the request again.
            foreach (var action in delayed)
                Process(action);
        }
        while (_delayedContextActions.Count > 0 || IsAnythingAnimated());
        // Cleared before the callbacks run, so that a Flush made by one of them does not rely on
        // this routine, which is about to end.
        _animationsCoroutine = null;
        // Copied and cleared first: a callback that registers another one leaves it for a later
        // wait.
        var callbacks = _flushCallbacks.ToArray();
        _flushCallbacks.Clear();
        foreach (var callback in callbacks)
        {
            try
            {
                callback();
            }
            catch (Exception error)
            {
                // A change of state may wait behind this callback, and the game must not get stuck.
                CoreHub.Log(error);
            }
        }
    }

    bool IsAnythingAnimated()
    {
        foreach (var context in _loadedContexts.Values)
            if (context is IAnimatedContext { AnimationsInProgress: true })
                return true;
        return false;
    }

    void UpdateShadow()
    {
        if (!_shadow2D.IsAlive())
            return;
        ISortableSceneObject? top = null;
        foreach (var context in _loadedContexts.Values)
        {
            // Candidates must ask for the shadow, be switched on and not be on their way out, so
            // the shadow moves to the next window as soon as the top one starts to hide.
            if (context is not ISortableSceneObject { UnderlayShadow: true } candidate || context is IModalShadowIgnore)
                continue;
            if (!context.SceneObject.ActiveSelf || context is IAnimatedContext { HideInProgress: true })
                continue;
            // The highest position wins; with equal positions the one found first stays.
            if (top == null || candidate.SortedPosition > top.SortedPosition)
                top = candidate;
        }
        // The request is acknowledged in any case, but the window hears of it only while nothing
        // moves. A click during an animation is therefore dropped, not kept for later.
        if (_shadow2D.DeactivateRequested)
        {
            _shadow2D.Deactivated();
            if (!IsAnythingAnimated())
                (top as BaseUIContext)?.ShadowClicked();
        }
        else if (top == null)
            _shadow2D.Release();
        else
        {
            _shadow2D.PlaceUnder(top.SceneObject.Transform);
            _shadow2D.Show();
        }
    }

    /// <summary>
    /// While ProcessedActionType is Activate, a request to hide passes only with Force, from the
    /// caller or from the context's own flags. Another request to show passes only if the context's
    /// own activation flags contain Force; the caller's Force does not help.
    /// </summary>
    static bool CanFlagContext(BaseContext context, ContextActionType actionType, ContextActionFlags flags)
    {
        if (context.ProcessedActionType == ContextActionType.None)
            return true;
        if (context.ProcessedActionType != actionType && (flags & ContextActionFlags.Force) != 0)
            return true;
        return (OwnFlags(context, actionType) & ContextActionFlags.Force) != 0;
    }

    /// <summary>
    /// Keeps at most one queued request per class. Showing with NoAnimation (32) and then with
    /// Silent (2) gives 34; hiding with None after that starts again from 0. The context's own
    /// flags are added each time.
    /// </summary>
    void FlagContext(BaseContext context, ContextActionType actionType, ContextActionFlags flags, Type type, Action? callback,
        Action<ContextActionState>? onStateChanged)
    {
        // A request that is changed keeps its old place in the queue.
        var action = _contextActions.Find(a => a.ContextType == type);
        if (action == null)
        {
            action = new(type);
            _contextActions.Add(action);
        }
        action.Change(actionType, flags | OwnFlags(context, actionType), callback, onStateChanged);
    }

    static ContextActionFlags OwnFlags(BaseContext context, ContextActionType actionType)
    {
        if (context is not IFlaggedContext own)
            return ContextActionFlags.None;
        return actionType == ContextActionType.Activate ? own.OwnActivationFlags : own.OwnDeactivationFlags;
    }

    static bool IsData(Type type) => typeof(BaseDataContext).IsAssignableFrom(type);

    /// <summary>
    /// Shared data also counts as preloaded when one of its base classes was asked for.
    /// </summary>
    bool IsPreloaded(Type type) => _flagsToPreload.Contains(type) || (IsData(type) && _flagsToPreload.Exists(type.IsSubclassOf));

    /// <summary>
    /// Accepts true subclasses only, not the class itself. With several loaded, the first one met
    /// in the dictionary is returned.
    /// </summary>
    BaseContext? FindDerived(Type type)
    {
        foreach (var (loaded, context) in _loadedContexts)
            if (loaded.IsSubclassOf(type))
                return context;
        return null;
    }

    /// <summary>
    /// Builds a new list, so that callers can go on to queue or load contexts while they walk
    /// through it.
    /// </summary>
    List<BaseContext> ChildrenOf(BaseContext parent) => [.. _loadedContexts.Values.Where(c => c.Parent == parent)];

    ISortableSceneObject? FindSortable(Type type) =>
        typeof(I3DContext).IsAssignableFrom(type) ? null : _loadedContexts.GetValueOrDefault(type) as ISortableSceneObject;

    BaseContext? Load(Type type)
    {
        var context = IsData(type) ? LoadData(type) : LoadWindow(type);
        if (context == null)
            return null;
        // Registered before the event and the activation, so that code called from there finds
        // this context and does not load a second one.
        _loadedContexts[type] = context;
        OnContextLoad.TryCatchCall(context);
        // Shared data skips the queue and is active when Load returns; a window stays hidden until
        // a request is flushed.
        if (IsData(type))
            context.Activate(ContextActionFlags.None, null, state => OnContextActivate?.Invoke(context, state));
        return context;
    }

    BaseContext? LoadWindow(Type type)
    {
        if (LoadTemplate(type, NameOf(type)) is not { } template)
            return null;
        var root = template is I3DContext ? Root3D : Root2D;
        var window = template.SceneObject.Copy(root, active: false);
        // Parts on layer 0 take over the layer of the root.
        window.ReplaceLayerRecursively(0, root.SceneObject.Layer);
        // Below a rectangular root the window is stretched to fill it. Otherwise its canvas gets
        // the 2D camera, unless it already has one.
        if (window.Transform is RectTransform area && root is RectTransform)
            area.Fill();
        else if (window.Get<Canvas>() is { Camera: null } canvas)
            canvas.Camera = _camera2D;
        // The window wakes now, so that it can be used before it is shown.
        window.SetActive(true);
        window.SetActive(false);
        return (BaseContext)window.Get(type)!;
    }

    /// <summary>
    /// Returns an inactive object either way, copied from a template or built bare, which Load then
    /// activates.
    /// </summary>
    BaseContext? LoadData(Type type)
    {
        var root = _dataRoot ?? Transform;
        if (LoadTemplate(type, NameOf(type)) is { } template)
            return (BaseContext)template.SceneObject.Copy(root, active: false).Get(type)!;
        var o = new SceneObject(NameOf(type), root);
        o.SetActive(false);
        return (BaseContext)o.Add(type);
    }

    /// <summary>
    /// A class named OptionsContext gives "Options"; a name without the ending is used as it is.
    /// Upper and lower case count.
    /// </summary>
    static string NameOf(Type type) =>
        type.Name.EndsWith(ContextSuffix, StringComparison.Ordinal) ? type.Name[..^ContextSuffix.Length] : type.Name;

    /// <summary>The addresses at which a window's template can be.</summary>
    IEnumerable<string> AddressesOf(Type type) => _subDirectories.Prepend("").Select(folder => _uiPrefabsRootPath + folder + NameOf(type));

    /// <summary>
    /// A missing window template is logged by FindWindowTemplate, while missing shared data passes
    /// silently, as LoadData has another way. A template without the component on its root is an
    /// error for both.
    /// </summary>
    BaseContext? LoadTemplate(Type type, string name)
    {
        var template = IsData(type) ? Assets.Template(_dataContextsRootPath + name) : FindWindowTemplate(type, name);
        if (template == null)
            return null;
        if (template.Get(type) is BaseContext context)
            return context;
        Prod.LogError($"Found prefab with name \"{name}\", but no component of type {type.Name} found", this);
        return null;
    }

    SceneObject? FindWindowTemplate(Type type, string name)
    {
        var template = Assets.Template(_uiPrefabsRootPath + name);
        // Ends at the first template found, so the root folder goes before the subfolders and an
        // earlier subfolder before a later one.
        for (var i = 0; template == null && i < _subDirectories.Count; i++)
            template = Assets.Template(_uiPrefabsRootPath + _subDirectories[i] + name);
        if (template == null)
            Prod.LogError($"There is no template \"{_uiPrefabsRootPath}{name}\" for {type.Name}", this);
        return template;
    }
}
