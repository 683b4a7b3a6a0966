using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Settings that stand in content under the name of their type. When there are none, the defaults of the type
/// hold.
/// </summary>
public abstract class SettingsAssetSingleton<T> : Asset where T : SettingsAssetSingleton<T>, new()
{
    static T? _cachedInstance;

    static SettingsAssetSingleton() => GameLoop.OnReset(static () => _cachedInstance = null);

    public static string FileName => typeof(T).Name;

    public static string ResourcePath => FileName;

    public static T Instance => _cachedInstance.IsAlive() ? _cachedInstance : Load();

    /// <summary>Called once, when the settings have been read or made.</summary>
    protected virtual void OnInitialize()
    {
    }

    static T Load()
    {
        Prod.Log("Creating SettingsAssetSingleton: " + FileName);
        _cachedInstance = Assets.Find<T>(ResourcePath);
        if (_cachedInstance == null)
        {
            Prod.LogWarning($"No instance of {FileName} found, using default values", nameof(SettingsAssetSingleton<T>));
            _cachedInstance = new T { Name = FileName };
        }
        _cachedInstance.OnInitialize();
        return _cachedInstance;
    }
}
