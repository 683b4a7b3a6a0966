using System.ComponentModel;
using System.Reflection;
using System.Runtime.CompilerServices;
using Varnholt.Tools.ArrayExtensions;
using Varnholt.Tools.CollectionExtensions;

namespace Varnholt.Tools.EnumExtensions;

/// <summary>
/// The values of one enumeration, listed once, with conversions that copy bits instead of boxing.
/// Values stand in the order of their bits: negative ones come after the others, as reflection lists them.
/// </summary>
public static class EnumTools<T> where T : struct, Enum
{
    /// <summary>The values of all declared names. Shared: do not write into it.</summary>
    public static T[] Values { get; } = Enum.GetValues<T>();

    /// <summary>The values from the smallest number to the greatest. Shared: do not write into it.</summary>
    public static T[] SortedValues { get; } = SortByNumber(Values);

    public static int Count { get; } = Values.Length;

    public static long MinValueAsLong { get; } = To<long>(Values.MinBy(static value => value));

    public static long MaxValueAsLong { get; } = To<long>(Values.MaxBy(static value => value));

    public static int MinValueAsInt { get; } = (int)MinValueAsLong;

    public static int MaxValueAsInt { get; } = (int)MaxValueAsLong;

    /// <summary>
    /// The value that a name in any case, several names with commas between them, or a number stands for;
    /// the zero value when the text means nothing.
    /// </summary>
    public static T From(string? value) => From(value, ignoreCase: true, out var result) ? result : default;

    public static bool From(string? value, bool ignoreCase, out T result) => Enum.TryParse(value, ignoreCase, out result);

    /// <summary>The value with these bits, whether it is declared or not.</summary>
    public static T From<TNumber>(TNumber value) where TNumber : unmanaged => CopyBits<TNumber, T>(value);

    /// <summary>The value's bits as another number; a wider one is filled up with zeros, so -2 becomes 4294967294 in 64 bits.</summary>
    public static TResult To<TResult>(T value) where TResult : unmanaged => CopyBits<T, TResult>(value);

    public static IEnumerable<int> GetIntEnumerable()
    {
        foreach (var value in Values)
            yield return To<int>(value);
    }

    public static IEnumerable<long> GetLongEnumerable()
    {
        foreach (var value in Values)
            yield return To<long>(value);
    }

    /// <summary>
    /// The value of an expression over names: | + , unite, &amp; * intersect and bind tighter, ~ inverts, parentheses
    /// group. A name that does not exist counts 0.
    /// </summary>
    public static T ParseIntEnumExpression(string? expression) => From(EvalIntEnumExpression(Compact(expression)));

    /// <summary>The opposite of an expression's value: everything that is not in it.</summary>
    public static T ParseIntInversedEnumExpression(string? expression) => From(~EvalIntEnumExpression(Compact(expression)));

    public static int ClampToInt(T value) => Math.Clamp(To<int>(value), MinValueAsInt, MaxValueAsInt);

    /// <summary>The description declared for the value, or else its name, or else its number.</summary>
    public static string GetDescription(T enumerationValue)
    {
        var name = enumerationValue.ToString();
        return typeof(T).GetField(name)?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? name;
    }

    public static string? GetName(T value) => Enum.GetName(value);

    public static string[] GetNames() => Enum.GetNames<T>();

    /// <summary>The value after this one in <see cref="Values"/>, the first after the last and after an undeclared one.</summary>
    public static T Next(T value) => Values[(Values.FindFirst(value) + 1) % Count];

    /// <summary>The value before this one in <see cref="Values"/>, the last before the first and before an undeclared one.</summary>
    public static T Prev(T value)
    {
        int index = Values.FindFirst(value);
        return index < 1 ? Values[Count - 1] : Values[index - 1];
    }

    /// <summary>Makes an array with a place for every number from 0 to the greatest value.</summary>
    public static TItem[] GetArrayContainer<TItem>() => new TItem[MaxValueAsInt + 1];

    static string Compact(string? expression)
    {
        var compact = expression ?? "";
        StringTools.RemoveAllWhitespaceInplace(ref compact!);
        return compact;
    }

    static int EvalIntEnumExpression(ReadOnlySpan<char> input)
    {
        int depth = 0;
        int and = -1;
        for (int i = 0; i < input.Length; i++)
        {
            char c = input[i];
            if (c == '(')
                depth++;
            else if (c == ')')
                depth--;
            else if (depth == 0 && c.IsOneOf('|', '+', ','))
                return EvalIntEnumExpression(input[..i]) | EvalIntEnumExpression(input[(i + 1)..]);
            else if (depth == 0 && and < 0 && c.IsOneOf('&', '*'))
                and = i;
        }
        if (and >= 0)
            return EvalIntEnumExpression(input[..and]) & EvalIntEnumExpression(input[(and + 1)..]);
        if (input.Length >= 2 && input[0] == '(' && input[^1] == ')')
            return EvalIntEnumExpression(input[1..^1]);
        if (input.Length >= 3 && input.StartsWith("~(") && input[^1] == ')')
            return ~EvalIntEnumExpression(input[2..^1]);
        return GetExpressionIntArg(input);
    }

    static int GetExpressionIntArg(ReadOnlySpan<char> value)
    {
        if (value.StartsWith("~"))
            return ~To<int>(From(value[1..].ToString()));
        return To<int>(From(value.ToString()));
    }

    static T[] SortByNumber(T[] values)
    {
        var sorted = System.Linq.Enumerable.OrderBy(values, Number);
        return System.Linq.Enumerable.ToArray(sorted);

        static long Number(T value) => Enum.GetUnderlyingType(typeof(T)) == typeof(ulong)
            ? unchecked((long)System.Convert.ToUInt64(value))
            : System.Convert.ToInt64(value);
    }

    static TTo CopyBits<TFrom, TTo>(TFrom value) where TFrom : struct where TTo : struct
    {
        if (Unsafe.SizeOf<TFrom>() >= Unsafe.SizeOf<TTo>())
            return Unsafe.As<TFrom, TTo>(ref value);
        TTo result = default;
        Unsafe.As<TTo, TFrom>(ref result) = value;
        return result;
    }
}
