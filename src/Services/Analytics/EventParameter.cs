/*
 * Holds one named value whose Type says which field counts: StringValue, DoubleValue, or LongValue
 * for booleans and both kinds of whole number. The Create methods set Type and the matching field
 * together and leave the others at "" or 0, so read Type before a value.
 */
using System.Globalization;

namespace Services.Analytics;

public enum ParameterType
{
    Unknown = 0,
    String = 1,
    Bool = 2,
    Int = 3,
    Long = 4,
    Double = 5,
}

/// <summary>A named value of an event.</summary>
/// <param name="LongValue">The value of a whole number; 1 or 0 for a boolean.</param>
public readonly record struct EventParameter(string Name, ParameterType Type, string StringValue, long LongValue, double DoubleValue)
{
    /// <summary>
    /// Keeps the low 32 bits, so a long beyond the range of int wraps instead of failing:
    /// 4294967297 gives 1.
    /// </summary>
    public int IntValue => unchecked((int)LongValue);

    public bool BoolValue => LongValue > 0;

    public static EventParameter CreateString(string name, string value) => new(name, ParameterType.String, value, 0, 0);

    public static EventParameter CreateBool(string name, bool value) => new(name, ParameterType.Bool, "", value ? 1 : 0, 0);

    public static EventParameter CreateInt(string name, int value) => new(name, ParameterType.Int, "", value, 0);

    public static EventParameter CreateLong(string name, long value) => new(name, ParameterType.Long, "", value, 0);

    public static EventParameter CreateDouble(string name, double value) => new(name, ParameterType.Double, "", 0, value);

    /// <summary>
    /// Throws for Unknown, which is also the Type of default(EventParameter). A double 0.5 gives
    /// "0.5" in every culture.
    /// </summary>
    public override string ToString() => Type switch
    {
        ParameterType.String => StringValue,
        ParameterType.Bool => BoolValue.ToString(),
        ParameterType.Int or ParameterType.Long => LongValue.ToString(CultureInfo.InvariantCulture),
        ParameterType.Double => DoubleValue.ToString(CultureInfo.InvariantCulture),
        _ => throw new ArgumentOutOfRangeException(nameof(Type), Type, $"\"{Name}\" has no value."),
    };
}
