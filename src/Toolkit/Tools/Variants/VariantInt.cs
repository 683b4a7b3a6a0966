namespace SVCore;

/// <summary>Holds a whole number.</summary>
public sealed class VariantInt : VariantValue
{
    public int Value;

    public VariantInt() { }

    public VariantInt(int value) => Value = value;

    public override bool GetBool() => ValueConvert.ToBool(Value);

    public override int GetInt() => Value;

    public override long GetLong() => ValueConvert.ToLong(Value);

    public override float GetFloat() => ValueConvert.ToFloat(Value);

    public override double GetDouble() => ValueConvert.ToDouble(Value);

    public override void SetBool(bool value) => Value = ValueConvert.ToInt(value);

    public override void SetInt(int value) => Value = value;

    public override void SetLong(long value) => Value = ValueConvert.ToInt(value);

    public override void SetFloat(float value) => Value = ValueConvert.ToInt(value);

    public override void SetDouble(double value) => Value = ValueConvert.ToInt(value);

    public override void SetString(string? value) => Value = ValueConvert.ToInt(value);

    public override string ToString() => ValueConvert.ToText(Value);
}
