namespace SVCore;

/// <summary>Holds a precise number.</summary>
public sealed class VariantDouble : VariantValue
{
    public double Value;

    public VariantDouble() { }

    public VariantDouble(double value) => Value = value;

    public override bool GetBool() => ValueConvert.ToBool(Value);

    public override int GetInt() => ValueConvert.ToInt(Value);

    public override long GetLong() => ValueConvert.ToLong(Value);

    public override float GetFloat() => ValueConvert.ToFloat(Value);

    public override double GetDouble() => Value;

    public override void SetBool(bool value) => Value = ValueConvert.ToDouble(value);

    public override void SetInt(int value) => Value = ValueConvert.ToDouble(value);

    public override void SetLong(long value) => Value = ValueConvert.ToDouble(value);

    public override void SetFloat(float value) => Value = ValueConvert.ToDouble(value);

    public override void SetDouble(double value) => Value = value;

    public override void SetString(string? value) => Value = ValueConvert.ToDouble(value);

    public override string ToString() => ValueConvert.ToText(Value);
}
