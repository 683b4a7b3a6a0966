namespace SVCore;

/// <summary>Holds a number.</summary>
public sealed class VariantFloat : VariantValue
{
    public float Value;

    public VariantFloat() { }

    public VariantFloat(float value) => Value = value;

    public override bool GetBool() => ValueConvert.ToBool(Value);

    public override int GetInt() => ValueConvert.ToInt(Value);

    public override long GetLong() => ValueConvert.ToLong(Value);

    public override float GetFloat() => Value;

    public override double GetDouble() => ValueConvert.ToDouble(Value);

    public override void SetBool(bool value) => Value = ValueConvert.ToFloat(value);

    public override void SetInt(int value) => Value = ValueConvert.ToFloat(value);

    public override void SetLong(long value) => Value = ValueConvert.ToFloat(value);

    public override void SetFloat(float value) => Value = value;

    public override void SetDouble(double value) => Value = ValueConvert.ToFloat(value);

    public override void SetString(string? value) => Value = ValueConvert.ToFloat(value);

    public override string ToString() => ValueConvert.ToText(Value);
}
