namespace SVCore;

/// <summary>Holds a text, which may be missing.</summary>
public sealed class VariantString : VariantValue
{
    public string? Value;

    public VariantString() { }

    public VariantString(string? value) => Value = value;

    public override bool GetBool() => ValueConvert.ToBool(Value);

    public override int GetInt() => ValueConvert.ToInt(Value);

    public override long GetLong() => ValueConvert.ToLong(Value);

    public override float GetFloat() => ValueConvert.ToFloat(Value);

    public override double GetDouble() => ValueConvert.ToDouble(Value);

    public override void SetBool(bool value) => Value = ValueConvert.ToText(value);

    public override void SetInt(int value) => Value = ValueConvert.ToText(value);

    public override void SetLong(long value) => Value = ValueConvert.ToText(value);

    public override void SetFloat(float value) => Value = ValueConvert.ToText(value);

    public override void SetDouble(double value) => Value = ValueConvert.ToText(value);

    public override void SetString(string? value) => Value = value;

    public override string? ToString() => Value;
}
