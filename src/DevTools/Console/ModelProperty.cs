using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Linq;
using System.Reflection;
using SVCore;

namespace DevTools;

/// <summary>
/// The property that a path such as "PlayerModel.MaxLives" leads to. When a model keeps its value in a holder that tells of changes, this
/// is the value in the holder.
/// </summary>
readonly record struct ModelProperty(object Owner, MemberInfo Member)
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public static IEnumerable<MemberInfo> In(Type model) => model.GetMembers(Any).Where(static m => m is FieldInfo or PropertyInfo);

    public static bool TryFind(string path, out ModelProperty property, [NotNullWhen(false)] out string? problem)
    {
        property = default;
        problem = "Unknown command!";
        if (path.Split('.') is not [var modelName, var name])
            return false;
        problem = "Unknown model!";
        if (CoreHub.Core == null || CoreHub.Models?.AllModels.FirstOrDefault(m => m.GetType().Name == modelName) is not { } model)
            return false;
        problem = "Unknown field!";
        if (In(model.GetType()).FirstOrDefault(m => m.Name == name) is not { } member)
            return false;
        problem = null;
        property = new ModelProperty(model, member).Inside();
        return true;
    }

    public object? Value => Member is PropertyInfo property ? property.GetValue(Owner) : ((FieldInfo)Member).GetValue(Owner);

    /// <summary>Fails for a text that is no such value, and for a property that cannot be changed.</summary>
    public void Set(string text)
    {
        if (Member is PropertyInfo property)
            property.SetValue(Owner, Read(text, property.PropertyType));
        else if (Member is FieldInfo { IsInitOnly: false } field)
            field.SetValue(Owner, Read(text, field.FieldType));
        else
            throw new InvalidOperationException($"{Member.Name} cannot be changed.");
    }

    ModelProperty Inside()
    {
        var holder = Value;
        var inside = holder?.GetType().GetProperty("Value");
        return inside != null && holder!.GetType().IsClass ? new(holder, inside) : this;
    }

    static object Read(string text, Type type) => type.IsEnum
        ? Enum.Parse(type, text, ignoreCase: true)
        : Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
}
