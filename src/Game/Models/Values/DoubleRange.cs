using System.Globalization;
using Engine;
using Varnholt.Tools;

namespace Game.Models;

/// <summary>A length of time between two lengths, drawn when it is needed. <see cref="IntRange"/> is for whole numbers.</summary>
[Authored]
public sealed class DoubleRange
{
    public static readonly DoubleRange One = new();

    public double Min = 1;
    public double Max = 1;
    public StringVisibleMode StringVisible;

    /// <inheritdoc cref="IntRange.StringVisibleMode"/>
    public enum StringVisibleMode
    {
        Result = 0,
        Empty = 1,
        ResultGreaterThenOne = 2,
        Range = 3,
    }

    public DoubleRange() { }

    public DoubleRange(double min, double max, StringVisibleMode stringVisible = StringVisibleMode.Result) =>
        (Min, Max, StringVisible) = (min, max, stringVisible);

    public DoubleRange(double value, StringVisibleMode stringVisible = StringVisibleMode.Result) : this(value, value, stringVisible) { }

    /// <inheritdoc cref="IntRange.DisplayText"/>
    public string DisplayText => Min != Max ? "?" : Min > 0 ? Text(Min) : "";

    /// <summary>Reads "0.5" and "2-8". A third number is ignored.</summary>
    public static DoubleRange Parse(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return new();
        var pieces = text.Trim().Split('-', ',');
        return pieces.Length switch
        {
            1 => double.TryParse(pieces[0], CultureInfo.InvariantCulture, out var value) ? new(value) : new(),
            2 or 3 => new(Number(pieces[0]), Number(pieces[1])),
            _ => new(),
        };

        static double Number(string piece) => double.TryParse(piece, CultureInfo.InvariantCulture, out var value) ? value : 0;
    }

    /// <inheritdoc cref="IntRange.Roll"/>
    public Rolled Roll(IRandomSource? random = null)
    {
        var value = Min;
        if (Min < Max)
            value = random?.NextDouble(Min, Max) ?? Engine.Random.Range((float)Min, (float)Max);
        return new(value, Min, Max, StringVisible);
    }

    public static DoubleRange Multiply(DoubleRange range, double factor) =>
        new(range.Min * factor, range.Max * factor, range.StringVisible);

    /// <inheritdoc cref="IntRange.Validate"/>
    public static bool Validate(double value, out string message, out AlertLevel level)
    {
        var isValid = value > 0;
        message = isValid ? "" : "Value must be greater than zero";
        level = isValid ? AlertLevel.Notify : AlertLevel.Error;
        return isValid;
    }

    static string Text(double value) => value.ToString(CultureInfo.InvariantCulture);

    public readonly record struct Rolled(double Value, double Min, double Max, StringVisibleMode StringVisible)
    {
        public Rolled Multiply(double factor) => new(Value * factor, Min * factor, Max * factor, StringVisible);

        public override string ToString() => StringVisible switch
        {
            StringVisibleMode.Result => Text(Value),
            StringVisibleMode.ResultGreaterThenOne => Value > 1 ? Text(Value) : "",
            StringVisibleMode.Range => $"{Text(Min)}-{Text(Max)}",
            _ => "",
        };
    }
}
