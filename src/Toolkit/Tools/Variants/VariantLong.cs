namespace SVCore;

/// <summary>Holds a long whole number.</summary>
public sealed class VariantLong : VariantValue
{
    public long Value;

    public VariantLong() { }

    public VariantLong(long value) => Value = value;

    public override bool GetBool() => ValueConvert.ToBool(Value);

    public override int GetInt() => ValueConvert.ToInt(Value);

    public override long GetLong() => Value;

    public override float GetFloat() => ValueConvert.ToFloat(Value);

    public override double GetDouble() => ValueConvert.ToDouble(Value);

    public override void SetBool(bool value) => Value = ValueConvert.ToLong(value);

    public override void SetInt(int value) => Value = ValueConvert.ToLong(value);

    public override void SetLong(long value) => Value = value;

    public override void SetFloat(float value) => Value = ValueConvert.ToLong(value);

    public override void SetDouble(double value) => Value = ValueConvert.ToLong(value);

    public override void SetString(string? value) => Value = ValueConvert.ToLong(value);

    public override string ToString() => ValueConvert.ToText(Value);
}
