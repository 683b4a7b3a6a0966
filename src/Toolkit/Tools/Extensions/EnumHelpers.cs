namespace Varnholt.Tools.EnumExtensions;

/// <summary>Steps, flags and numbers of enumeration values, none of which allocates.</summary>
public static class EnumHelpers
{
    public static int ToInt<T>(this T value) where T : struct, Enum => EnumTools<T>.To<int>(value);

    public static int ClampToInt<T>(this T value) where T : struct, Enum => EnumTools<T>.ClampToInt(value);

    public static T Next<T>(this T value) where T : struct, Enum => EnumTools<T>.Next(value);

    public static T Prev<T>(this T value) where T : struct, Enum => EnumTools<T>.Prev(value);

    /// <summary>Whether every bit of the flag is set; always so for a flag without bits.</summary>
    public static bool HasFlagNoAlloc<T>(this T value, T flag) where T : struct, Enum => (Bits(flag) & ~Bits(value)) == 0;

    /// <summary>Whether any bit of the flag is set; never so for a flag without bits.</summary>
    public static bool HasAnyFlagNoAlloc<T>(this T value, T flag) where T : struct, Enum => (Bits(flag) & Bits(value)) != 0;

    /// <summary>Adds the flag to the value when asked for; otherwise the value stays as it is.</summary>
    public static T SetIf<T>(this T value, T flag, bool flagged) where T : struct, Enum =>
        flagged ? EnumTools<T>.From(Bits(value) | Bits(flag)) : value;

    /// <summary>Adds the flag to the value, or removes it.</summary>
    public static T Set<T>(this T value, T flag, bool flagged) where T : struct, Enum =>
        EnumTools<T>.From(flagged ? Bits(value) | Bits(flag) : Bits(value) & ~Bits(flag));

    static ulong Bits<T>(T value) where T : struct, Enum => EnumTools<T>.To<ulong>(value);
}
