using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>
/// Turns a text into placed letters. Reading the text, breaking it into lines and placing the letters are separate steps,
/// so that trying several widths or sizes costs little.
/// </summary>
sealed class TextLayout
{
    // Parts of the size. Digits and capitals, which are most of what stands on buttons, are centred between the two.
    const float Ascent = 1.0f;
    const float Descent = 0.286f;

    /// <summary>A text becomes so much smaller at most, as a part of its size, to keep a long word in one piece.</summary>
    const float SmallestForWords = 0.7f;

    public struct Letter
    {
        public FontFace.Glyph Glyph;
        public LetterLook Look;

        /// <summary>The place of the letter's first character in the source text.</summary>
        public int Index;
        public char Character;
        public bool IsBlank, EndsLine;

        /// <summary>The left end of the letter's baseline, from the upper left corner of the area and downwards.</summary>
        public Vector2 Position;

        /// <summary>How much nearer the next letter stands, at size 1.</summary>
        public float Kerning;

        public readonly float Advance => EndsLine ? 0 : (Glyph.Advance + Kerning) * Look.Scale;
    }

    readonly record struct Line(int First, int End, float Width, float Scale);

    readonly List<Letter> _letters = [];
    readonly List<Line> _lines = [];
    Vector2 _emptyPlace;   // of a caret in a line without letters
    bool _isWordCut;

    public Span<Letter> Letters => CollectionsMarshal.AsSpan(_letters);

    public float LineSpacing { get; set; } = 1;

    public void Read(string text, TextWeight weight, float fontSize, bool isRich)
    {
        _letters.Clear();
        var marks = new RichText(fontSize);
        var face = FontFace.Of(weight);
        for (var i = 0; i < text.Length;)
        {
            if (isRich && text[i] == '<' && marks.ReadMark(text.AsSpan(i)) is var length and > 0)
            {
                i += length;
                continue;
            }
            Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out var read);
            if (text[i] != '\r')
            {
                var isEnd = text[i] == '\n';
                var from = marks.Look.IsBold && weight == TextWeight.Body ? FontFace.Of(TextWeight.Display) : face;
                var glyph = isEnd ? default : from.Find(rune);
                if (_letters.Count > 0 && !isEnd)
                {
                    ref var last = ref Letters[^1];
                    if (last.Glyph.Face == glyph.Face && last.Look.Scale == marks.Look.Scale)
                        last.Kerning = glyph.Face.KerningOf(last.Glyph.Id, glyph.Id);
                }
                _letters.Add(new()
                {
                    Glyph = glyph,
                    Look = marks.Look,
                    Index = i,
                    Character = text[i],
                    IsBlank = isEnd || Rune.IsWhiteSpace(rune) || rune.Value is 0x200B or 0xFE0F,
                    EndsLine = isEnd,
                });
            }
            i += read;
        }
    }

    /// <summary>Breaks the text into lines no wider than the given width, and says the size of the whole.</summary>
    public Vector2 Break(float size, float width)
    {
        _lines.Clear();
        _isWordCut = false;
        var room = width / size + 1e-4f;
        var letters = Letters;
        var first = 0;
        while (first < letters.Length)
        {
            var end = FindEnd(letters, first, room);
            AddLine(letters, first, end);
            first = end;
        }
        // A text that ends with a line break has an empty line after it.
        if (letters.Length == 0 || letters[^1].EndsLine)
            _lines.Add(new(letters.Length, letters.Length, 0, 1));
        float widest = 0, height = 0;
        foreach (var line in _lines)
        {
            widest = Math.Max(widest, line.Width);
            height += line.Scale;
        }
        height = height * (Ascent + Descent) * LineSpacing - (Ascent + Descent) * (LineSpacing - 1) * _lines[^1].Scale;
        return new Vector2(widest, height) * size;
    }

    /// <summary>Breaks the text into no more lines than needed, but into lines of about the same length: no word is left over.</summary>
    public Vector2 BreakEvenly(float size, float width)
    {
        var whole = Break(size, width);
        var count = _lines.Count;
        if (count == 1 || _isWordCut)
            return whole;
        var (tooNarrow, enough) = (0f, whole.X);
        while (enough - tooNarrow > size / 4)
        {
            var middle = (tooNarrow + enough) / 2;
            Break(size, middle);
            if (_lines.Count > count || _isWordCut)
                tooNarrow = middle;
            else
                enough = middle;
        }
        return Break(size, enough);
    }

    int FindEnd(Span<Letter> letters, int first, float room)
    {
        var width = 0f;
        var lastBreak = -1;
        for (var i = first; i < letters.Length; i++)
        {
            ref var letter = ref letters[i];
            if (letter.EndsLine)
                return i + 1;
            width += letter.Advance;
            // Blanks may stand over the edge: nobody sees them.
            if (letter.IsBlank)
            {
                if (letter.Character != '\u00A0')
                    lastBreak = i + 1;
            }
            else if (width > room && i > first)
            {
                _isWordCut |= lastBreak < 0;
                return lastBreak > 0 ? lastBreak : i;
            }
            else if (letter.Character == '-' || IsIdeograph(letter.Character))
                lastBreak = i + 1;
        }
        return letters.Length;
    }

    // Languages that write without blanks break anywhere.
    static bool IsIdeograph(char c) => c is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF';

    void AddLine(Span<Letter> letters, int first, int end)
    {
        float width = 0, seen = 0, scale = 0;
        for (var i = first; i < end; i++)
        {
            width += letters[i].Advance;
            if (!letters[i].IsBlank)
                seen = width;
            scale = Math.Max(scale, letters[i].Look.Scale);
        }
        _lines.Add(new(first, end, seen, scale));
    }

    /// <summary>The largest size from a range at which the text fits.</summary>
    public float Fit(float smallest, float largest, Vector2 area, bool wraps)
    {
        var width = wraps ? area.X : float.MaxValue;
        var keepsWords = true;
        if (Fits(largest))
            return largest;
        Break(largest * SmallestForWords, width);
        keepsWords = !_isWordCut;   // a word that is still too long is cut, and the text stays large
        if (!keepsWords && Fits(largest))
            return largest;
        var (low, high) = (smallest, largest);
        while (high - low > 0.5f)
        {
            var middle = (low + high) / 2;
            if (Fits(middle))
                low = middle;
            else
                high = middle;
        }
        return low;

        bool Fits(float size)
        {
            var needed = Break(size, width);
            return !(keepsWords && _isWordCut) && needed.X <= area.X + 0.01f && needed.Y <= area.Y + 0.01f;
        }
    }

    /// <summary>Gives every letter its place in an area; <see cref="Break"/> comes first.</summary>
    public Rect Place(float size, Vector2 area, Alignment alignment, Vector2 whole)
    {
        var letters = Letters;
        var (across, down) = ((int)alignment % 3 * 0.5f, (int)alignment / 3 * 0.5f);
        var y = (area.Y - whole.Y) * down;
        var (left, top) = ((area.X - whole.X) * across, y);
        foreach (var line in _lines)
        {
            var x = (area.X - line.Width * size) * across;
            var baseline = y + Ascent * line.Scale * size;
            _emptyPlace = new(x, baseline);
            for (var i = line.First; i < line.End; i++)
            {
                letters[i].Position = new(x, baseline);
                x += letters[i].Advance * size;
            }
            y += line.Scale * (Ascent + Descent) * LineSpacing * size;
        }
        return new(left, top, whole.X, whole.Y);
    }

    /// <summary>Where the caret stands before a character of the source text, from the upper left corner and downwards.</summary>
    public Vector2 PlaceOf(int index, float size)
    {
        var letters = Letters;
        for (var i = 0; i < letters.Length; i++)
            if (letters[i].Index >= index)
                return letters[i].Position;
        if (letters.Length == 0)
            return _emptyPlace;
        ref readonly var last = ref letters[^1];
        if (last.EndsLine)
            return _emptyPlace;
        return last.Position + new Vector2(last.Advance * size, 0);
    }

    /// <summary>The character in front of which a point lies.</summary>
    public int IndexAt(Vector2 point, float size, int end)
    {
        var letters = Letters;
        var (best, bestCost) = (end, float.MaxValue);
        for (var i = 0; i <= letters.Length; i++)
        {
            var place = i < letters.Length ? letters[i].Position : PlaceOf(end, size);
            // The nearest line first, then the nearest place in it.
            var cost = Math.Abs(place.Y - size * 0.35f - point.Y) * 100 + Math.Abs(place.X - point.X);
            if (cost < bestCost)
                (best, bestCost) = (i < letters.Length ? letters[i].Index : end, cost);
        }
        return best;
    }
}
