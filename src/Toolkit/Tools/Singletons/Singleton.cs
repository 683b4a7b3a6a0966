using Engine;

namespace Varnholt.Tools;

/// <summary>A plain object that exists once and is made when it is first asked for.</summary>
public class Singleton<T> where T : class, new()
{
    static T? _instance;

    static Singleton() => GameLoop.OnReset(static () => _instance = null);

    public static bool HasInstance => _instance != null;

    public static T Instance => _instance ??= new T();
}
