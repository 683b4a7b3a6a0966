using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>A font file with what is known about its letters. Letters that it lacks come from the system's fonts.</summary>
sealed class FontFace
{
    /// <summary>Widths are measured at this size and scaled.</summary>
    const float MeasuredSize = 256;

    static readonly Dictionary<TextWeight, FontFace> _own = [];
    static readonly Dictionary<string, FontFace> _borrowed = [];

    readonly SKFont _font;
    readonly Dictionary<int, Glyph> _glyphs = [];

    FontFace(SKTypeface typeface) => _font = new(typeface, MeasuredSize)
    {
        Subpixel = true,
        LinearMetrics = true,
        Hinting = SKFontHinting.None,
        Edging = SKFontEdging.Antialias,
    };

    /// <summary>A letter of one face, with its width at size 1.</summary>
    public readonly record struct Glyph(FontFace Face, ushort Id, float Advance);

    public static FontFace Of(TextWeight weight)
    {
        if (_own.TryGetValue(weight, out var face))
            return face;
        using var file = typeof(FontFace).Assembly.GetManifestResourceStream($"Fonts/{weight}.ttf")
            ?? throw new InvalidOperationException($"The program was built without its font \"{weight}\".");
        return _own[weight] = new(SKTypeface.FromStream(file));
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
        return _glyphs[letter.Value] = Look(letter.Value) ?? Borrow(letter) ?? new(this, 0, Rune.IsWhiteSpace(letter) ? 0.25f : 0);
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
