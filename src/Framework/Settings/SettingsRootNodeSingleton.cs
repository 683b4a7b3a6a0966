using Engine;

namespace Varnholt.AppModules;

/// <summary>The base of all settings. Each class has one instance, which is loaded when it is first asked for.</summary>
public abstract class SettingsRootNodeSingleton<T> : ModuleRootNode where T : SettingsRootNodeSingleton<T>
{
    static T? _instance;

    static SettingsRootNodeSingleton() => GameLoop.OnReset(static () => _instance = null);

    /// <summary>The settings; null when the content has none. Then every access looks for them again.</summary>
    public static T? Instance { get => GetInstance(ResourceDir); set => SetInstance(value); }

    public static T? GetInstance(string directory)
    {
        if (!_instance.IsAlive())
            _instance = Assets.Find<T>(GetResourcePath(directory, typeof(T)));
        return _instance;
    }

    public static void SetInstance(T? instance) => _instance = instance;

    protected override void OnLoad()
    {
        base.OnLoad();
        if (!_instance.IsAlive())
            _instance = (T)this;   // the settings may have been loaded by their address, and not by this class
    }
}
