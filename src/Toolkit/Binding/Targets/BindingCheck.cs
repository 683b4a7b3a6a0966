using System.Reflection;
using Engine;

namespace Binding;

/// <summary>
/// A target that also answers for data which it gets only while the game runs, such as the view of a list element.
/// </summary>
public interface IDataBindingTarget : IBindingTarget;

/// <summary>
/// Judges the names in a template's bindings before anything lives, by the types of the targets above them. What has no
/// target in its own template is judged with every template that uses it.
/// </summary>
public static class BindingCheck
{
    static SceneObject? _view;
    static Type? _dataType;

    public static void Property(Component binding, string path, Type expected, Action<string> report)
    {
        if (path == "")
        {
            report("it has no path");
            return;
        }
        var names = new List<string>();
        Type? other = null;
        bool isKnown = Visit(binding, type =>
        {
            var fields = BindingTargetFlatmap.GetCachedFlatmap(type).Properties;
            names.AddRange(fields.Keys);
            return fields.TryGetValue(path, out var field) && Fits(field);
        }, target => target.Editor_GetPropertiesFlatmap().TryGetValue(path, out var field) && Fits(field));
        if (!isKnown)
            return;
        report(other == null
            ? $"no property \"{path}\"{Nearest.Hint(path, names)}"
            : $"\"{path}\" is of type {other.Name}, not {expected.Name}");

        bool Fits(FieldInfo field)
        {
            if (expected.IsAssignableFrom(field.FieldType) || field.FieldType.IsAssignableFrom(expected))
                return true;
            other = field.FieldType;
            return false;
        }
    }

    /// <summary>Checks the name of a method. A shared button may leave open what it does; who uses it has to say so.</summary>
    public static void Method(Component binding, string path, Action<string> report)
    {
        var names = new List<string>();
        bool isKnown = Visit(binding, type =>
        {
            foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
                names.Add(method.Name);
            return BindingTargetFlatmap.GetCachedFlatmap(type).FindMethod(type, path) != null;
        }, target => target is NestedPropertiesBinding { DataType: { } inner }
            && BindingTargetFlatmap.GetCachedFlatmap(inner).FindMethod(inner, path) != null);
        if (isKnown && path == "")
            report($"it has no path, so \"{binding.SceneObject.Path}\" does nothing");
        else if (isKnown)
            report($"no public method \"{path}\" without parameters{Nearest.Hint(path, names)}");
    }

    /// <summary>Checks the bindings in the template of a view that will show data of this type.</summary>
    public static void View(SceneObject template, Type dataType, Action<string> report)
    {
        var (outerView, outerType) = (_view, _dataType);
        (_view, _dataType) = (template, dataType);
        try
        {
            foreach (var part in template.GetAllInChildren<IContentCheck>(true))
                part.CheckContent(text => report($"\"{template.Name}\", {part}: {text}"));
        }
        finally
        {
            (_view, _dataType) = (outerView, outerType);
        }
    }

    /// <summary>A field of the data that a view will show, while the view's template is judged.</summary>
    internal static FieldInfo? FindFieldOfViewData(string name) =>
        _dataType == null ? null : BindingTargetFlatmap.GetCachedFlatmap(_dataType).Properties.GetValueOrDefault(name);

    /// <summary>
    /// Shows the types that answer, from the binding upwards, until one fits. True when none did and nobody else could
    /// answer either.
    /// </summary>
    static bool Visit(Component binding, Func<Type, bool> fits, Func<IBindingTarget, bool> isAnswered)
    {
        bool isAny = false;
        for (var place = binding.Transform; place != null; place = place.Parent)
        {
            foreach (var component in place.SceneObject.Components)
            {
                if (component is not IBindingTarget target || component == binding)
                    continue;
                isAny = true;
                if (fits(target.GetType()) || isAnswered(target))
                    return false;
                foreach (var field in target.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
                {
                    if (typeof(IBindingTarget).IsAssignableFrom(field.FieldType) && fits(field.FieldType))
                        return false;
                }
                if (target is not IDataBindingTarget)
                    continue;
                if (place.SceneObject != _view || fits(_dataType!))
                    return false;
            }
        }
        return isAny;
    }
}
