using Varnholt.Tools;

namespace SVCore;

/// <summary>Marks a class of which the application makes one instance when it starts.</summary>
public interface IService;

/// <summary>All services of the application, found by their class.</summary>
public sealed class ServiceRegistry
{
    readonly Dictionary<Type, IService> _services = [];

    public ServiceRegistry()
    {
        foreach (var type in DynamicTypesManager.GetInterfacedTypes<IService>())
        {
            _services.Add(type, (IService)Activator.CreateInstance(type, true)!);
            Prod.Check(AlertLevel.Notify, "Services", " - " + type.Name, true);
        }
    }

    /// <summary>The service of this class. Asking for one that does not exist is an error.</summary>
    public T Get<T>() where T : class, IService
    {
        if (_services.GetValueOrDefault(typeof(T)) is T service)
            return service;
        Prod.LogError($"GamePrefs: requested {typeof(T).FullName} before it was inited!");
        return null!;
    }
}
