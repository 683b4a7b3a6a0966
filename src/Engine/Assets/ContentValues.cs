using System.Collections;
using System.Globalization;
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// Turns the texts of content attributes into values. Numbers use a point; vectors are numbers with spaces or commas;
/// lists are separated by commas or, when items hold spaces or commas, by semicolons.
/// </summary>
public static class ContentValues
{
    static readonly Dictionary<Type, Func<string, object?>> _parsers = new()
    {
        [typeof(string)] = t => t.Replace("\\n", "\n"),
        [typeof(bool)] = t => bool.Parse(t),
        [typeof(Vector2)] = t => ToVector2(Numbers(t, 1, 2)),
        [typeof(Vector3)] = t => ToVector3(Numbers(t, 1, 3)),
        [typeof(Vector4)] = t => new Vector4(Numbers(t, 4, 4)),
        [typeof(Vector2Int)] = t => ToCell(Numbers(t, 2, 2)),
        [typeof(Rect)] = t => ToRect(Numbers(t, 4, 4)),
        [typeof(Quaternion)] = t => ToRotation(Numbers(t, 1, 3)),
        [typeof(Color)] = t => ToColor(t),
        [typeof(Color32)] = t => (Color32)ToColor(t),
    };

    static Vector2 ToVector2(float[] n) => n.Length == 1 ? new(n[0]) : new(n[0], n[1]);

    static Vector3 ToVector3(float[] n) => n.Length == 1 ? new(n[0]) : new(n[0], n[1], n.Length > 2 ? n[2] : 0);

    static Vector2Int ToCell(float[] n) => new((int)n[0], (int)n[1]);

    static Rect ToRect(float[] n) => new(n[0], n[1], n[2], n[3]);

    /// <summary>Turns a single angle, about the z axis, or several ones into a rotation.</summary>
    static Quaternion ToRotation(float[] n) => Angles.ToRotation(n.Length == 1 ? new(0, 0, n[0]) : ToVector3(n));

    static Color ToColor(string text) => Color.TryParse(text, out var color)
        ? color
        : throw new FormatException($"\"{text}\" is no colour; write #RRGGBB or #RRGGBBAA");

    /// <summary>Whether a value of the type can be written in one attribute.</summary>
    public static bool CanParse(Type type) =>
        _parsers.ContainsKey(type) || type.IsPrimitive || type.IsEnum || type == typeof(decimal)
        || (Nullable.GetUnderlyingType(type) is { } inner && CanParse(inner))
        || (ItemType(type) is { } item && CanParse(item))
        || ParseMethod(type) != null || TextConstructor(type) != null;

    /// <summary>Reads a value. Throws <see cref="FormatException"/> with a sentence for the author when the text does not fit.</summary>
    public static object? Parse(string text, Type type)
    {
        if (_parsers.TryGetValue(type, out var parse))
            return parse(text);
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return text is "" or "none" ? null : Parse(text, inner);
        if (type.IsEnum)
            return ParseEnum(text, type);
        if (type.IsPrimitive || type == typeof(decimal))
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        if (ItemType(type) is { } item)
            return MakeList(type, item, Split(text).Select(t => Parse(t, item)).ToList());
        if (ParseMethod(type) is { } method)
            return method.Invoke(null, [text]);
        if (TextConstructor(type) is { } constructor)
            return constructor.Invoke([text]);
        throw new FormatException($"a {type.Name} cannot be written in an attribute");
    }

    /// <summary>The type of the items of an array or list, or none.</summary>
    public static Type? ItemType(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();
        return type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0] : null;
    }

    internal static object MakeList(Type type, Type item, IReadOnlyList<object?> values)
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(item, values.Count);
            for (var i = 0; i < values.Count; i++)
                array.SetValue(values[i], i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var value in values)
            list.Add(value);
        return list;
    }

    /// <summary>The items of a list. An item that is left out keeps its place, for others may count on theirs.</summary>
    internal static string[] Split(string text) =>
        string.IsNullOrWhiteSpace(text) ? [] : text.Split(text.Contains(';') ? ';' : ',', StringSplitOptions.TrimEntries);

    public static float[] Numbers(string text, int least, int most)
    {
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length < least || parts.Length > most)
            throw new FormatException($"\"{text}\" has {parts.Length} numbers, not {(least == most ? $"{least}" : $"{least} to {most}")}");
        return Array.ConvertAll(parts, p => float.Parse(p, NumberStyles.Float, CultureInfo.InvariantCulture));
    }

    static object ParseEnum(string text, Type type)
    {
        long value = 0;
        foreach (var name in text.Split(['|', ',', ' '], StringSplitOptions.RemoveEmptyEntries))
        {
            if (!Enum.TryParse(type, name, true, out var one))
                throw new FormatException($"\"{name}\" is no {type.Name}{Nearest.Hint(name, Enum.GetNames(type))}");
            value |= Convert.ToInt64(one, CultureInfo.InvariantCulture);
        }
        return Enum.ToObject(type, value);
    }

    static MethodInfo? ParseMethod(Type type) =>
        type.GetMethod("Parse", BindingFlags.Public | BindingFlags.Static, [typeof(string)]) is { } m && m.ReturnType == type ? m : null;

    static ConstructorInfo? TextConstructor(Type type) => type.IsValueType ? type.GetConstructor([typeof(string)]) : null;
}
