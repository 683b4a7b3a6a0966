using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Reflection;

namespace SVCore;

/// <summary>
/// The services that a <see cref="ServiceNode"/> offers to itself and to everything below it, by exact type. Services that are not found
/// here are looked for in the containers above. The container also fills members that are marked with <see cref="InjectMark"/>.
/// </summary>
public sealed class NodeContainer(ServiceNode owner, NodeContainer? parentContainer)
{
    /// <summary>A service, and the types of objects that may get it.</summary>
    public sealed class Registration(object instance)
    {
        IReadOnlyList<Type>? _allowedRequesters;

        public object Instance { get; } = instance;

        /// <summary>Hides the service from everybody but objects of these types.</summary>
        public Registration OnlyFor(params IReadOnlyList<Type> requesters)
        {
            _allowedRequesters = requesters;
            return this;
        }

        internal bool Allows(Type? requester)
        {
            if (_allowedRequesters is not { Count: > 0 } allowed)
                return true;
            if (requester == null)
                return false;
            foreach (var type in allowed)
                if (type.IsAssignableFrom(requester))
                    return true;
            return false;
        }
    }

    readonly Dictionary<Type, List<Registration>> _registrations = [];
    readonly Dictionary<Type, int> _usageCounts = [];

    public event Action? Registered;

    /// <summary>Tells that somebody has asked for a service.</summary>
    public event Action? UsageChanged;

    public ServiceNode Owner { get; } = owner;

    /// <summary>True while services can be asked for. They cannot until the whole tree is built, because some would be missing.</summary>
    public bool InjectionEnabled { get; internal set; }

    public void EnsureInjectionEnabled()
    {
        if (!InjectionEnabled)
            throw new InvalidOperationException("Error! Dependency injection can only be used after the 'OnConstruct()' stage!");
    }

    public Registration Register(Type type, object instance)
    {
        var registration = new Registration(instance);
        if (_registrations.TryGetValue(type, out var ofType))
            ofType.Add(registration);
        else
            _registrations.Add(type, [registration]);
        Registered?.Invoke();
        return registration;
    }

    public Registration Register<T>(T instance) where T : class => Register(typeof(T), instance);

    /// <param name="requesterType">The type of the object that asks. Some services are hidden from others.</param>
    /// <param name="origin">The container that was asked first; the exception names it.</param>
    /// <exception cref="InvalidOperationException">There is no such service, or the tree is not built yet.</exception>
    public object Resolve(Type type, Type? requesterType = null, NodeContainer? origin = null)
    {
        if (Find(type, requesterType) is { } service)
            return service;
        var owner = (origin ?? this).Owner.GetType().FullName;
        throw new InvalidOperationException(
            $"Service {type.Name} not found for requester '{requesterType?.FullName}' in '{owner}' node container");
    }

    /// <inheritdoc cref="Resolve(Type, Type?, NodeContainer?)"/>
    public T Resolve<T>(object? requester = null, NodeContainer? origin = null) where T : class
    {
        if (Find(typeof(T), requester?.GetType()) is { } service)
            return (T)service;
        var owner = (origin ?? this).Owner.GetType().FullName;
        throw new InvalidOperationException(
            $"Service {typeof(T).Name} not found for requester '{requester?.GetType().FullName}' in '{owner}'");
    }

    public bool TryResolve<T>(object requester, [NotNullWhen(true)] out T? service) where T : class
    {
        service = (T?)Find(typeof(T), requester.GetType());
        return service != null;
    }

    /// <summary>All services of a type that the requester may get, from here and from the containers above.</summary>
    public HashSet<T> ResolveAll<T>(object requester) where T : class
    {
        EnsureInjectionEnabled();
        Count(typeof(T));
        var found = new HashSet<T>();
        for (var container = this; container != null; container = container.ParentContainer)
        {
            container.EnsureInjectionEnabled();
            foreach (var registration in container.Of(typeof(T)))
                if (registration.Allows(requester.GetType()))
                    found.Add((T)registration.Instance);
        }
        return found;
    }

    /// <summary>Fills the marked fields of an object, and then calls its marked methods.</summary>
    /// <exception cref="InvalidOperationException">A service is missing.</exception>
    public void Inject(object target, IInjectable? requester)
    {
        EnsureInjectionEnabled();
        var requesterType = requester?.GetType();
        var members = InjectedMembers.Of(target.GetType());
        foreach (var field in members.Fields)
            field.SetValue(target, ValueFor(field.FieldType, requesterType));
        foreach (var (method, parameters) in members.Methods)
        {
            var arguments = Array.ConvertAll(parameters, parameter => (object?)ValueFor(parameter, requesterType));
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        }
    }

    /// <summary>All services that the owner can get, by their types.</summary>
    public Dictionary<Type, List<object>> ListServices()
    {
        var services = new Dictionary<Type, List<object>>();
        for (var container = this; container != null; container = container.ParentContainer)
        {
            foreach (var (type, registrations) in container._registrations)
            {
                foreach (var registration in registrations)
                {
                    if (!registration.Allows(Owner.GetType()))
                        continue;
                    if (!services.TryGetValue(type, out var ofType))
                    {
                        ofType = [];
                        services.Add(type, ofType);
                    }
                    if (!ofType.Contains(registration.Instance))
                        ofType.Add(registration.Instance);
                }
            }
        }
        return services;
    }

    /// <summary>How often this container was asked for each type.</summary>
    public Dictionary<Type, int> GetUsageCounts() => new(_usageCounts);

    internal NodeContainer? ParentContainer { get; } = parentContainer;

    object? Find(Type type, Type? requester)
    {
        EnsureInjectionEnabled();
        Count(type);
        if (type == typeof(NodeContainer))
            return this;
        for (var container = this; container != null; container = container.ParentContainer)
        {
            container.EnsureInjectionEnabled();
            foreach (var registration in container.Of(type))
                if (registration.Allows(requester))
                    return registration.Instance;
        }
        return null;
    }

    object ValueFor(Type type, Type? requester)
    {
        if (!type.IsGenericType || type.GetGenericTypeDefinition() != typeof(List<>))
            return Resolve(type, requester);
        var list = (System.Collections.IList)Activator.CreateInstance(type)!;
        for (var container = this; container != null; container = container.ParentContainer)
        {
            foreach (var registration in container.Of(type.GetGenericArguments()[0]))
                if (registration.Allows(requester) && !list.Contains(registration.Instance))
                    list.Add(registration.Instance);
        }
        return list;
    }

    List<Registration> Of(Type type) => _registrations.TryGetValue(type, out var ofType) ? ofType : _none;

    static readonly List<Registration> _none = [];

    void Count(Type type)
    {
        _usageCounts[type] = _usageCounts.GetValueOrDefault(type) + 1;
        UsageChanged?.Invoke();
    }
}

/// <summary>The marked members of a type and then those of its bases. They are looked for only once for each type.</summary>
sealed class InjectedMembers
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Dictionary<Type, InjectedMembers> _cache = [];

    public List<FieldInfo> Fields { get; } = [];

    public List<(MethodInfo Method, Type[] Parameters)> Methods { get; } = [];

    public static InjectedMembers Of(Type type)
    {
        if (!_cache.TryGetValue(type, out var members))
        {
            members = new(type);
            _cache.Add(type, members);
        }
        return members;
    }

    InjectedMembers(Type type)
    {
        var seen = new HashSet<MethodInfo>();
        for (var declaring = type; declaring != null; declaring = declaring.BaseType)
        {
            Fields.AddRange(declaring.GetFields(Declared).Where(IsMarked));
            foreach (var method in declaring.GetMethods(Declared))
            {
                // An overridden method is called only once.
                if (IsMarked(method) && seen.Add(method.GetBaseDefinition()))
                    Methods.Add((method, Array.ConvertAll(method.GetParameters(), static parameter => parameter.ParameterType)));
            }
        }
    }

    static bool IsMarked(MemberInfo member) => Attribute.IsDefined(member, typeof(InjectMark), inherit: true);
}
