using Binding.Base;
using Varnholt.Tools.EnumExtensions;

namespace Binding;

/// <summary>A choice that views can read and write as a number.</summary>
public interface IEnumProperty
{
    int ToInt();

    void SetInt(int value);
}

/// <summary>Several choices at once, as bits.</summary>
public interface IFlagProperty
{
    int ToInt();
}

public class EnumProperty<T>(T startValue = default) : Property<T>(startValue), IEnumProperty where T : struct, Enum
{
    public int ToInt() => EnumTools<T>.To<int>(Value);

    public void SetInt(int value) => Value = EnumTools<T>.From(value);
}

public class FlagProperty<T>(T startValue = default) : EnumProperty<T>(startValue), IFlagProperty where T : struct, Enum;
