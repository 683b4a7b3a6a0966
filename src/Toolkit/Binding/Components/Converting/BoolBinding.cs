using System.Globalization;

namespace Binding;

/// <summary>How a number, a text or a set of flags becomes true or false.</summary>
public enum BoolCheckType
{
    /// <summary>True for a number that is not 0, and for a text that does not say no.</summary>
    Boolean = 0,

    /// <summary>True for any of the reference values; a set of flags only needs to share one with them.</summary>
    Equal = 1,

    Greater = 2,
    Less = 3,

    /// <summary>True between the first two reference numbers, or between the reference and the maximum.</summary>
    InRange = 4,

    /// <summary>True for 0, no text and nothing.</summary>
    EmptyNull = 5,
}

/// <summary>
/// Asks a yes-or-no question about a bound property, such as "is it more than 3?". What derives from it shows the answer, for example by
/// hiding an object.
/// </summary>
public abstract class BoolBinding : ConvertingBinding<bool>
{
    public BoolCheckType CheckType;

    /// <summary>The reference values: numbers with commas or blanks between them, or a text to compare with.</summary>
    public string RefValue = "0";

    public string MaxValue = "0";
    public bool Invert;

    double[] _refNumbers = [];
    double _maxNumber;

    public bool BoolValue => Answer;

    protected override void OnWake()
    {
        _refNumbers = Array.ConvertAll(RefValue.Split(',', ' '), ParseNumber);
        if (CheckType == BoolCheckType.InRange)
            _maxNumber = ParseNumber(MaxValue);
        base.OnWake();
    }

    static double ParseNumber(string text) =>
        double.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out double number) ? number : 0;

    protected override bool? Convert() => Read() ^ Invert;

    bool? Read() => Property switch
    {
        BoolProperty flag => flag.Value,
        StringProperty text => CheckText(text.Value),
        IntProperty number => CheckNumber(number.Value),
        LongProperty number => CheckNumber(number.Value),
        ICountOfListProperty list => CheckNumber(list.Count),
        FloatProperty number => CheckNumber(number.Value),
        { } other when CheckType == BoolCheckType.EmptyNull => other.IsEmpty(),
        IFlagProperty flags => CheckFlags(flags.ToInt()),
        IEnumProperty choice => CheckNumber(choice.ToInt()),
        _ => null,
    };

    bool CheckNumber(double number)
    {
        switch (CheckType)
        {
            case BoolCheckType.Equal or BoolCheckType.Greater or BoolCheckType.Less:
                return FitsAny(number);
            case BoolCheckType.InRange:
                double other = _refNumbers.Length > 1 ? _refNumbers[1] : _maxNumber;
                return number >= Math.Min(_refNumbers[0], other) && number <= Math.Max(_refNumbers[0], other);
            case BoolCheckType.EmptyNull:
                return number == 0;
            default:
                return number != 0;
        }
    }

    bool FitsAny(double number)
    {
        foreach (double reference in _refNumbers)
        {
            bool fits = CheckType switch
            {
                BoolCheckType.Equal => number == reference,
                BoolCheckType.Greater => number > reference,
                _ => number < reference,
            };
            if (fits)
                return true;
        }
        return false;
    }

    bool CheckFlags(int flags)
    {
        if (CheckType != BoolCheckType.Equal)
            return CheckNumber(flags);
        foreach (double reference in _refNumbers)
        {
            if ((flags & (int)reference) != 0)
                return true;
        }
        return false;
    }

    bool CheckText(string? text) => CheckType switch
    {
        BoolCheckType.Boolean => (text ?? "").ToLower(CultureInfo.CurrentCulture) is not ("n" or "0" or "-" or "false"),
        BoolCheckType.Equal => text == RefValue,
        BoolCheckType.Greater => !string.IsNullOrEmpty(text) && string.Compare(text, RefValue, StringComparison.CurrentCulture) > 0,
        BoolCheckType.Less => !string.IsNullOrEmpty(text) && string.Compare(text, RefValue, StringComparison.CurrentCulture) < 0,
        _ => string.IsNullOrEmpty(text),
    };
}
