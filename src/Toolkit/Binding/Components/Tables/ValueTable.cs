using Engine;

namespace Binding;

/// <summary>A line of a table that content writes: what belongs to a number.</summary>
[Authored]
public abstract class ValueTableElement
{
    [Authored] int _value = 0;

    public int Value => _value;
}

/// <summary>
/// Looks numbers up in tables. These are not sorted: their first and last lines count as their ends, as written.
/// </summary>
static class ValueTable
{
    public static T? Exact<T>(T[] elements, int value) where T : ValueTableElement
    {
        foreach (var element in elements)
        {
            if (element.Value == value)
                return element;
        }
        return null;
    }

    /// <summary>The end of the table beyond which a number lies: the first line before it, the last one behind it.</summary>
    public static T? Beyond<T>(T[] elements, int value) where T : ValueTableElement
    {
        if (elements.Length == 0)
            return null;
        if (value < elements[0].Value)
            return elements[0];
        return value > elements[^1].Value ? elements[^1] : null;
    }

    /// <summary>The line of the number, else the end of the table beyond which the number lies.</summary>
    public static T? Find<T>(T[] elements, int value, bool useBoundaryValues) where T : ValueTableElement
    {
        var found = Exact(elements, value);
        return found == null && useBoundaryValues ? Beyond(elements, value) : found;
    }

    /// <summary>
    /// The line of the number, else the end of the table. In a table from high to low the last line also counts for numbers between its
    /// ends.
    /// </summary>
    public static T? FindLast<T>(T[] elements, int value, bool useBoundaryValues) where T : ValueTableElement
    {
        var found = Find(elements, value, useBoundaryValues);
        return found != null && found.Value != value && value > elements[^1].Value ? elements[^1] : found;
    }
}
