using System.Globalization;

namespace Engine;

/// <summary>A colour of four channels from 0 to 1, not premultiplied.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    // Two colours this near cannot be told apart on a screen.
    const float SameSquared = 9.9999994e-11f;

    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);
    public static readonly Color Red = new(1, 0, 0);
    public static readonly Color Green = new(0, 1, 0);
    public static readonly Color Blue = new(0, 0, 1);
    public static readonly Color Yellow = new(1, 0.92156863f, 0.015686275f);
    public static readonly Color Grey = new(0.5f, 0.5f, 0.5f);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public bool Equals(Color other)
    {
        var d = ToVector() - other.ToVector();
        return d.LengthSquared() < SameSquared;
    }

    public override int GetHashCode() => HashCode.Combine(R, G, B, A);

    public Vector4 ToVector() => new(R, G, B, A);

    public static Color FromVector(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    public static Color Lerp(Color from, Color to, float phase) =>
        FromVector(Vector4.Lerp(from.ToVector(), to.ToVector(), Math.Clamp(phase, 0, 1)));

    public static Color operator *(Color a, Color b) => FromVector(a.ToVector() * b.ToVector());

    public static Color operator *(Color a, float f) => FromVector(a.ToVector() * f);

    public static Color operator +(Color a, Color b) => FromVector(a.ToVector() + b.ToVector());

    public static Color operator -(Color a, Color b) => FromVector(a.ToVector() - b.ToVector());

    /// <summary>The colour as 0xAARRGGBB, each channel clamped and rounded.</summary>
    public uint ToArgb() => (uint)Byte(A) << 24 | (uint)Byte(R) << 16 | (uint)Byte(G) << 8 | Byte(B);

    static byte Byte(float channel) => (byte)MathF.Round(Math.Clamp(channel, 0, 1) * 255);

    public static implicit operator Color(Color32 c) => new(c.R / 255f, c.G / 255f, c.B / 255f, c.A / 255f);

    public static implicit operator Color32(Color c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));

    /// <summary>"#RRGGBBAA".</summary>
    public override string ToString() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

    /// <summary>Reads RGB, RGBA, RRGGBB and RRGGBBAA, with or without "#", and the names of the basic colours.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        color = White;
        var named = text.Length < 12 ? Named(text) : null;
        if (named != null)
        {
            color = named.Value;
            return true;
        }
        if (text.StartsWith("#"))
            text = text[1..];
        if (text.Length is not (3 or 4 or 6 or 8))
            return false;
        if (!uint.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var n))
            return false;
        color = text.Length switch
        {
            3 => new Color32((byte)((n >> 8 & 15) * 17), (byte)((n >> 4 & 15) * 17), (byte)((n & 15) * 17), 255),
            4 => new Color32((byte)((n >> 12 & 15) * 17), (byte)((n >> 8 & 15) * 17), (byte)((n >> 4 & 15) * 17), (byte)((n & 15) * 17)),
            6 => new Color32((byte)(n >> 16), (byte)(n >> 8), (byte)n, 255),
            _ => new Color32((byte)(n >> 24), (byte)(n >> 16), (byte)(n >> 8), (byte)n),
        };
        return true;
    }

    static Color? Named(ReadOnlySpan<char> text)
    {
        Span<char> lower = stackalloc char[text.Length];
        text.ToLowerInvariant(lower);
        return lower switch
        {
            "white" => White,
            "black" => Black,
            "clear" => Clear,
            "red" => Red,
            "green" => Green,
            "blue" => Blue,
            "yellow" => Yellow,
            "grey" or "gray" => Grey,
            "orange" => new Color32(255, 165, 0, 255),
            "purple" => new Color32(128, 0, 128, 255),
            _ => null,
        };
    }
}

/// <summary>A colour as four bytes.</summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A);
