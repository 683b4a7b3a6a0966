using System.Globalization;
using Engine;
using Varnholt.Tools;

namespace Game.Models;

/// <summary>An amount between two whole numbers, drawn when it is needed.</summary>
[Authored]
public sealed class IntRange
{
    public static readonly IntRange One = new();

    public int Min = 1;
    public int Max = 1;

    /// <summary>A drawn number is <see cref="Min"/> and a multiple of this. It may exceed <see cref="Max"/> by half a step.</summary>
    public int Step = 1;

    public StringVisibleMode StringVisible;

    /// <summary>How a drawn number is shown.</summary>
    public enum StringVisibleMode
    {
        Result = 0,
        Empty = 1,
        ResultGreaterThenOne = 2,
        Range = 3,
    }

    public IntRange() { }

    public IntRange(int min, int max, int step = 1, StringVisibleMode stringVisible = StringVisibleMode.Result) =>
        (Min, Max, Step, StringVisible) = (min, max, step, stringVisible);

    public IntRange(int value, StringVisibleMode stringVisible = StringVisibleMode.Result) : this(value, value, 1, stringVisible) { }

    /// <summary>"?" as long as the number is open, an empty text for 0.</summary>
    public string DisplayText => Min != Max ? "?" : Min < 1 ? "" : Text(Min);

    /// <summary>Reads "5", "2-8", and "0,10,5": from 0 to 10 in steps of 5.</summary>
    public static IntRange Parse(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return new();
        var pieces = text.Trim().Split('-', ',');
        return pieces.Length switch
        {
            1 => int.TryParse(pieces[0], CultureInfo.InvariantCulture, out var value) ? new(value) : new(),
            2 => new(Number(pieces[0]), Number(pieces[1])),
            3 => new(Number(pieces[0]), Number(pieces[1]), Number(pieces[2])),
            _ => new(),
        };

        static int Number(string piece) => int.TryParse(piece, CultureInfo.InvariantCulture, out var value) ? value : 0;
    }

    /// <summary>Draws a number, from the game's own random numbers unless a source is given.</summary>
    public Rolled Roll(IRandomSource? random = null)
    {
        var value = Min;
        if (Min < Max)
        {
            var offset = random?.NextInt(0, Max - Min + 1) ?? Engine.Random.Range(0, Max - Min + 1);
            value += Step * (int)MathF.Round(offset / (float)Step, MidpointRounding.ToEven);
        }
        return new(value, Min, Max, StringVisible);
    }

    public static IntRange Multiply(IntRange range, int factor) =>
        new(range.Min * factor, range.Max * factor, range.Step, range.StringVisible);

    /// <summary>Checks a number that a developer types in, and says what is wrong with it.</summary>
    public static bool Validate(int value, out string message, out AlertLevel level)
    {
        var isValid = value > 0;
        message = isValid ? "" : "Value must be greater than zero";
        level = isValid ? AlertLevel.Notify : AlertLevel.Error;
        return isValid;
    }

    static string Text(int value) => value.ToString(CultureInfo.InvariantCulture);

    public readonly record struct Rolled(int Value, int Min, int Max, StringVisibleMode StringVisible)
    {
        public Rolled Multiply(int factor) => new(Value * factor, Min * factor, Max * factor, StringVisible);

        public override string ToString() => StringVisible switch
        {
            StringVisibleMode.Result => Text(Value),
            StringVisibleMode.ResultGreaterThenOne => Value > 1 ? Text(Value) : "",
            StringVisibleMode.Range => $"{Text(Min)}-{Text(Max)}",
            _ => "",
        };
    }
}
