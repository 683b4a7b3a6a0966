using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Linq;
using System.Reflection;
using SVCore;

namespace DevTools;

/// <summary>
/// What a path such as "PlayerModel.MaxLives" leads to. Properties of models are either plain ones or holders that tell of their
/// changes; of those it is the value inside that counts.
/// </summary>
readonly record struct ModelProperty(object Owner, MemberInfo Member)
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public static IEnumerable<MemberInfo> In(Type model) => model.GetMembers(Any).Where(static m => m is FieldInfo or PropertyInfo);

    public static bool TryFind(string path, out ModelProperty property, [NotNullWhen(false)] out string? problem)
    {
        property = default;
        problem = path.Split('.') is not [var modelName, var name] ? "Unknown command!"
            : CoreHub.Core == null || CoreHub.Models?.AllModels.FirstOrDefault(m => m.GetType().Name == modelName) is not { } model ? "Unknown model!"
            : In(model.GetType()).FirstOrDefault(m => m.Name == name) is not { } member ? "Unknown field!"
            : Accept(new(model, member), out property);
        return problem == null;

        static string? Accept(ModelProperty found, out ModelProperty property)
        {
            property = found.Inside();
            return null;
        }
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

    ModelProperty Inside() => Value is { } holder && holder.GetType().GetProperty("Value") is { } inside && holder.GetType().IsClass ? new(holder, inside) : this;

    static object Read(string text, Type type) => type.IsEnum ? Enum.Parse(type, text, ignoreCase: true) : Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
}
