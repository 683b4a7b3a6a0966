namespace SVCore;

/// <summary>A value of one simple type that can be read and written as any of them.</summary>
public abstract class VariantValue
{
    public abstract bool GetBool();

    public abstract int GetInt();

    public abstract long GetLong();

    public abstract float GetFloat();

    public abstract double GetDouble();

    public abstract void SetBool(bool value);

    public abstract void SetInt(int value);

    public abstract void SetLong(long value);

    public abstract void SetFloat(float value);

    public abstract void SetDouble(double value);

    public abstract void SetString(string? value);
}
