using Binding.Base;
using Engine;

namespace Binding;

/// <summary>A colour with two texts. Colours that nobody can tell apart are equal.</summary>
public class ColorStrStr(Color color, string? str1, string? str2) : BaseBindingTarget, IEquatable<ColorStrStr>
{
    public readonly Color Color = color;
    public readonly string? Str1 = str1;
    public readonly string? Str2 = str2;

    public bool Equals(ColorStrStr? other) => other != null && Color == other.Color && Str1 == other.Str1 && Str2 == other.Str2;

    public override bool Equals(object? other) => Equals(other as ColorStrStr);

    // Colours may differ a little and still be equal.
    public override int GetHashCode() => HashCode.Combine(Str1, Str2);
}

public class ColorStrStrProperty(ColorStrStr? startValue = null) : Property<ColorStrStr?>(startValue);
