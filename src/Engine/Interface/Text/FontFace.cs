using System.Buffers.Binary;
using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>A font file with what is known about its letters. Letters that it lacks come from the system's fonts.</summary>
sealed class FontFace
{
    /// <summary>The size at which widths are measured, to be scaled.</summary>
    const float MeasuredSize = 256;

    static readonly Dictionary<TextWeight, FontFace> _own = [];
    static readonly Dictionary<string, FontFace> _borrowed = [];

    readonly SKFont _font;
    readonly Dictionary<int, Glyph> _glyphs = [];
    readonly Dictionary<(ushort, ushort), float> _kerning = [];

    FontFace(SKTypeface typeface)
    {
        _font = new(typeface, MeasuredSize)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
        };
    }

    /// <summary>Reads the pairs of the table's first part: two letters and a distance in six bytes.</summary>
    void ReadKerning(ReadOnlySpan<byte> table, float em)
    {
        for (var pairs = table[18..]; pairs.Length >= 6; pairs = pairs[6..])
            _kerning[(BinaryPrimitives.ReadUInt16BigEndian(pairs), BinaryPrimitives.ReadUInt16BigEndian(pairs[2..]))] =
                BinaryPrimitives.ReadInt16BigEndian(pairs[4..]) / em;
    }

    /// <summary>How much farther than usual a letter stands from the one before it, at size 1.</summary>
    public float KerningOf(ushort first, ushort second) => _kerning.GetValueOrDefault((first, second));

    /// <summary>A letter of one face, with its width at size 1.</summary>
    public readonly record struct Glyph(FontFace Face, ushort Id, float Advance);

    public static FontFace Of(TextWeight weight)
    {
        if (_own.TryGetValue(weight, out var face))
            return face;
        using var file = typeof(FontFace).Assembly.GetManifestResourceStream($"Fonts/{weight}.ttf")
            ?? throw new InvalidOperationException($"The program was built without its font \"{weight}\".");
        var typeface = SKTypeface.FromStream(file);
        _own[weight] = face = new(typeface);
        if (typeface.TryGetTableData(0x6B65726E, out var pairs))   // "kern"
            face.ReadKerning(pairs, typeface.UnitsPerEm);
        return face;
    }

    public SKFont AtSize(float size)
    {
        _font.Size = size;
        return _font;
    }

    public Glyph Find(Rune letter)
    {
        if (_glyphs.TryGetValue(letter.Value, out var glyph))
            return glyph;
        glyph = Look(letter.Value) ?? LookInBoldest(letter.Value) ?? Borrow(letter) ?? new(this, 0, Rune.IsWhiteSpace(letter) ? 0.25f : 0);
        _glyphs[letter.Value] = glyph;
        return glyph;
    }

    Glyph? LookInBoldest(int letter)
    {
        var boldest = Of(TextWeight.ExtraBold);
        return this == boldest ? null : boldest.Look(letter);
    }

    Glyph? Look(int letter)
    {
        var id = _font.GetGlyph(letter);
        if (id == 0)
            return null;
        _font.Size = MeasuredSize;
        Span<float> width = stackalloc float[1];
        _font.GetGlyphWidths([id], width, []);
        return new(this, id, width[0] / MeasuredSize);
    }

    static Glyph? Borrow(Rune letter)
    {
        if (Rune.IsWhiteSpace(letter) || Rune.IsControl(letter))
            return null;
        var typeface = SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, letter.Value);
        if (typeface == null)
            return null;
        if (!_borrowed.TryGetValue(typeface.FamilyName, out var face))
            _borrowed[typeface.FamilyName] = face = new(typeface);
        return face.Look(letter.Value);
    }
}
