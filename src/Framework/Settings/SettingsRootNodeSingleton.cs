using Engine;

namespace Varnholt.AppModules;

/// <summary>Base of all settings. Each class has one instance, which is read from the content when somebody first asks for it.</summary>
public abstract class SettingsRootNodeSingleton<T> : ModuleRootNode where T : SettingsRootNodeSingleton<T>
{
    static T? _instance;

    static SettingsRootNodeSingleton() => GameLoop.OnReset(static () => _instance = null);

    /// <summary>None when the content has no such settings; then every access looks for them again.</summary>
    public static T? Instance { get => GetInstance(ResourceDir); set => SetInstance(value); }

    public static T? GetInstance(string directory)
    {
        if (!_instance.IsAlive())
            _instance = Assets.Find<T>(GetResourcePath(directory, typeof(T)));
        return _instance;
    }

    public static void SetInstance(T? instance) => _instance = instance;

    /// <summary>Settings that were loaded in another way count as well, unless there are some already.</summary>
    protected override void OnLoad()
    {
        base.OnLoad();
        if (!_instance.IsAlive())
            _instance = (T)this;
    }
}
