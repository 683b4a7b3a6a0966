using System.Reflection;
using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>
/// Says what the elements of a list will offer before there are any: the nearest list binding above a view names a field,
/// and the type of the field names the type of the elements.
/// </summary>
static class ElementFields
{
    /// <summary>The fields of a view, with those of the elements that it will show.</summary>
    /// <param name="listType">The generic type of the property that the list binding shows.</param>
    public static IReadOnlyDictionary<string, FieldInfo> With<TProperty>(Behaviour view, Type listType) where TProperty : class, IProperty
    {
        var own = BindingTargetFlatmap.GetCachedFlatmap(view.GetType()).Properties;
        var list = view.Transform.Parent?.GetInParents<BaseBinding<TProperty>>(includeInactive: true);
        if (list == null || FindField(list)?.FieldType is not { } type || ElementTypeOf(type, listType) is not { } elementType)
            return own;

        var all = new Dictionary<string, FieldInfo>(own);
        foreach (var (name, field) in BindingTargetFlatmap.GetCachedFlatmap(elementType).Properties)
            all.TryAdd(name, field);
        return all;
    }

    /// <summary>The field that a binding's path names on the targets above it.</summary>
    public static FieldInfo? FindField(BaseBinding binding)
    {
        if (binding.Path == "")
            return null;
        for (var place = binding.Transform; place != null; place = place.Parent)
        {
            foreach (var target in place.SceneObject.GetAll<IBindingTarget>())
            {
                if (!ReferenceEquals(target, binding) && target.Editor_GetPropertiesFlatmap().TryGetValue(binding.Path, out var field))
                    return field;
            }
        }
        return BindingCheck.FindFieldOfViewData(binding.Path);
    }

    public static Type? ElementTypeOf(Type? type, Type generic)
    {
        for (; type != null; type = type.BaseType)
        {
            if (type.IsGenericType && type.GetGenericTypeDefinition() == generic)
                return type.GenericTypeArguments[0];
        }
        return null;
    }
}
