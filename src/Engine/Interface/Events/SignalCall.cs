using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Engine;

/// <summary>
/// "Call this public method of that object", wired by content. A method with a parameter gets the authored
/// argument, or, when there is none, the value that the signal carries.
/// </summary>
[Authored]
public sealed class SignalCall
{
    static readonly ConcurrentDictionary<(Type, string), MethodInfo[]> _methods = new();

    [Authored] EngineObject? _target;
    [Authored] string _method = "";
    [Authored] string? _argument;

    SignalCall() { }

    public SignalCall(EngineObject target, string method, string? argument = null) =>
        (_target, _method, _argument) = (target, method, argument);

    public EngineObject? Target => _target;

    public string Method => _method;

    public string? Argument => _argument;

    public void Invoke(object? value)
    {
        if (!_target.IsAlive())
            return;
        try
        {
            if (FindMethod(_target, value, out var on) is { } method)
                method.Invoke(on, Arguments(method, value));
            else
                Log.Error($"\"{_target.Name}\" has no public method \"{_method}\" that fits.", _target);
        }
        catch (TargetInvocationException e)
        {
            Log.Exception(e.InnerException ?? e, _target);
        }
        catch (Exception e)
        {
            Log.Exception(e, _target);
        }
    }

    // A scene object stands for its components: the first that has the method is called.
    MethodInfo? FindMethod(EngineObject target, object? value, out EngineObject on)
    {
        on = target;
        if (Fitting(target, value) is { } own)
            return own;
        if (target is not SceneObject o)
            return null;
        foreach (var component in o.Components)
        {
            on = component;
            if (Fitting(component, value) is { } found)
                return found;
        }
        return null;
    }

    MethodInfo? Fitting(EngineObject on, object? value)
    {
        MethodInfo? best = null;
        foreach (var method in _methods.GetOrAdd((on.GetType(), _method), static k => Collect(k.Item1, k.Item2)))
        {
            var parameters = method.GetParameters();
            if (parameters.Length == 0)
                best ??= method;
            else if (parameters.Length == 1 && Accepts(parameters[0].ParameterType, value))
                return method;
        }
        return best;
    }

    bool Accepts(Type type, object? value)
    {
        if (_argument != null)
            return type == typeof(string) || type.IsPrimitive || type.IsEnum;
        return type.IsInstanceOfType(value);
    }

    object?[] Arguments(MethodInfo method, object? value)
    {
        var parameters = method.GetParameters();
        if (parameters.Length == 0)
            return [];
        if (_argument == null)
            return [value];
        var type = parameters[0].ParameterType;
        return [type.IsEnum ? Enum.Parse(type, _argument, true) : Convert.ChangeType(_argument, type, CultureInfo.InvariantCulture)];
    }

    static MethodInfo[] Collect(Type type, string name)
    {
        // A property can be set like a method: "Enabled" with "true".
        var all = type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.FlattenHierarchy);
        return Array.FindAll(all, IsFitting);

        bool IsFitting(MethodInfo method) => (method.Name == name || method.Name == "set_" + name)
            && !method.IsGenericMethodDefinition && method.GetParameters().Length <= 1;
    }
}
