using Engine;

namespace Varnholt.Tools;

/// <summary>
/// A manager that lives on a scene object and exists once: made when it is first asked for, on an object of its
/// own. Another one that comes to life destroys itself. One that is to survive the change of scenes implements
/// <see cref="IKeepAliveBehaviourSingleton"/>.
/// </summary>
public abstract class BehaviourSingleton<T> : Behaviour where T : BehaviourSingleton<T>
{
    static T? _instance;

    static BehaviourSingleton() => GameLoop.OnReset(static () =>
    {
        _instance = null;
        IsInitialized = false;
        IsQuitting = false;
    });

    /// <summary>The one instance. Once the game ends there is none any more: what runs then asks <see cref="HasInstance"/> first.</summary>
    public static T Instance
    {
        get
        {
            if (IsQuitting)
                return _instance is IAlwaysAccessibleOnQuit ? _instance : null!;
            return _instance ?? CreateInstance();
        }
    }

    /// <summary>Whether there is an instance. Asking never makes one.</summary>
    public static bool HasInstance => _instance.IsAlive() && (!IsQuitting || _instance is IAlwaysAccessibleOnQuit);

    /// <summary>Whether the game ends: then nothing new is made any more.</summary>
    public static bool IsQuitting { get; private set; }

    protected static bool IsInitialized { get; private set; }

    /// <summary>Called once, when the instance has come to life.</summary>
    protected virtual void Initialization()
    {
    }

    /// <summary>Called once, before the instance is destroyed.</summary>
    protected virtual void Finalization()
    {
    }

    protected virtual void OnQuit() => IsQuitting = true;

    protected override void OnWake()
    {
        if (_instance.IsAlive() && _instance != this)
        {
            SceneObject.Destroy();
            return;
        }

        _instance = (T)this;
        App.Quitting += OnQuit;
        if (IsInitialized)
            return;
        try
        {
            Initialization();
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
        IsInitialized = true;
    }

    protected sealed override void OnDestroy()
    {
        if (_instance != this)
            return;

        App.Quitting -= OnQuit;
        try
        {
            Finalization();
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
        IsInitialized = false;
        _instance = null;
    }

    static T CreateInstance()
    {
        string name = typeof(T).Name;
        var level = AlertLevel.Notify;
        string message = "Creating " + name;

        // One that waits in a scene and has not registered yet is replaced, never adopted.
        if (Scenes.Find<T>() is { } unregistered)
        {
            unregistered.SceneObject.SetActive(false);
            unregistered.SceneObject.Destroy();
            level = AlertLevel.Warning;
            message = "Force creating " + name;
        }
        Prod.Print(level, "Singleton", message);

        var holder = typeof(T).IsAssignableTo(typeof(IKeepAliveBehaviourSingleton))
            ? UtilsSceneObject.GetPermanent(name)
            : UtilsSceneObject.GetTemp(name);

        // Registered before it wakes, so that its own set-up can already reach it.
        holder.SetActive(false);
        var instance = holder.Add<T>();
        _instance = instance;
        holder.SetActive(true);
        return instance;
    }
}
