using System.Linq;
using System.Reflection;
using Binding;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Finds what the bindings inside a window ask for: first in the window itself, and then in the binding targets that are its fields.
/// </summary>
sealed class WindowBindings(IBindingTarget window)
{
    IBindingTarget[]? _nested;
    bool _isAskingNested;

    public Action? GetMethod(string name) => BindingTargetFlatmap.GetMethod(window, name)
        ?? AskNested().Select(target => target.GetMethod(name)).FirstOrDefault(static method => method != null);

    public IProperty? GetProperty(string name) => BindingTargetFlatmap.GetProperty(window, name)
        ?? AskNested().Select(target => target.GetProperty(name)).FirstOrDefault(static property => property != null);

    /// <summary>The fields of all properties by their names. The window's own come before those of nested targets.</summary>
    public IReadOnlyDictionary<string, FieldInfo> GetFields()
    {
        var all = new Dictionary<string, FieldInfo>(BindingTargetFlatmap.GetCachedFlatmap(window.GetType()).Properties);
        foreach (var target in AskNested())
            foreach (var (name, field) in target.Editor_GetPropertiesFlatmap())
                all.TryAdd(name, field);
        return all;
    }

    /// <summary>The nested targets. Windows may have each other as fields, so one that is being asked already names none.</summary>
    IEnumerable<IBindingTarget> AskNested()
    {
        if (_isAskingNested)
            yield break;
        _isAskingNested = true;
        try
        {
            foreach (var target in _nested ??= FindNested())
                yield return target;
        }
        finally
        {
            _isAskingNested = false;
        }
    }

    IBindingTarget[] FindNested()
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        return DynamicTypesManager.GetCachedFields(window.GetType(), any)
            .Where(static field => typeof(IBindingTarget).IsAssignableFrom(field.FieldType))
            .Select(field => field.GetValue(window))
            .OfType<IBindingTarget>()
            .ToArray();
    }
}
