using System.Reflection;
using Varnholt.Tools;
using Varnholt.Tools.ArrayExtensions;

namespace Binding;

/// <summary>Helps targets that also answer for other targets in their fields.</summary>
public static class BindingTargetGeneralUtilities
{
    const BindingFlags AnyField = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>
    /// The properties that the target's own fields hold, each once and labelled with its field's name. Fields for other
    /// targets are handed back apart.
    /// </summary>
    public static IProperty[] CollectProperties(IBindingTarget target, out FieldInfo[] nestedTargetFields)
    {
        IProperty[] properties = [];
        nestedTargetFields = [];
        foreach (var field in DynamicTypesManager.GetCachedFields(target.GetType(), AnyField))
        {
            if (typeof(IBindingTarget).IsAssignableFrom(field.FieldType))
            {
                nestedTargetFields = nestedTargetFields.Add(field);
            }
            else if (typeof(IProperty).IsAssignableFrom(field.FieldType)
                && field.GetValue(target) is IProperty property && !properties.Contains(property))
            {
                property.InstanceName = field.Name;
                properties = properties.Add(property);
            }
        }
        return properties;
    }

    /// <summary>The target's own method, else the first that one of its nested targets has.</summary>
    public static Action? GetMethod(IBindingTarget target, string name, FieldInfo[]? nestedTargetFields)
    {
        if (BindingTargetFlatmap.GetMethod(target, name) is { } own)
            return own;
        foreach (var field in nestedTargetFields ?? [])
        {
            if (!field.IsDefined(typeof(NotBindingTargetAttribute)) && field.GetValue(target) is IBindingTarget nested
                && nested.GetMethod(name) is { } found)
                return found;
        }
        return null;
    }
}

/// <summary>Marks a field with a target on which no methods are looked for.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotBindingTargetAttribute : Attribute;
