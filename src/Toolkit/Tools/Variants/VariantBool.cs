namespace SVCore;

/// <summary>Holds a switch.</summary>
public sealed class VariantBool : VariantValue
{
    public bool Value;

    public VariantBool() { }

    public VariantBool(bool value) => Value = value;

    public override bool GetBool() => Value;

    public override int GetInt() => ValueConvert.ToInt(Value);

    public override long GetLong() => ValueConvert.ToLong(Value);

    public override float GetFloat() => ValueConvert.ToFloat(Value);

    public override double GetDouble() => ValueConvert.ToDouble(Value);

    public override void SetBool(bool value) => Value = value;

    public override void SetInt(int value) => Value = ValueConvert.ToBool(value);

    public override void SetLong(long value) => Value = ValueConvert.ToBool(value);

    public override void SetFloat(float value) => Value = ValueConvert.ToBool(value);

    public override void SetDouble(double value) => Value = ValueConvert.ToBool(value);

    public override void SetString(string? value) => Value = ValueConvert.ToBool(value);

    public override string ToString() => ValueConvert.ToText(Value);
}
