using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The letters of a text as the drawing library wants them: one run for each colour and font, made once and drawn every frame,
/// first with the pen of the outline, then filled, so that no rim lies over a neighbour.
/// </summary>
sealed class TextRuns : IDisposable
{
    readonly record struct Run(SKTextBlob Letters, Color32? Color);

    static readonly SKTextBlobBuilder _builder = new();
    static readonly List<ushort> _glyphs = [];
    static readonly List<SKPoint> _points = [];
    static readonly List<SKRotationScaleMatrix> _turns = [];

    readonly List<Run> _runs = [];
    SKRotationScaleMatrix[]? _moved;
    bool _isOld = true;

    public void MarkOld()
    {
        _isOld = true;
        _moved = null;
    }

    public void Draw(
        DrawContext context, TextLayout layout, float size, Rect area, Color color,
        float outlineWidth, Color outlineColor, OutlineEffect? effect)
    {
        if (_isOld)
            Build(layout, size);
        if (_runs.Count == 0)
            return;
        var corner = new Vector2(area.X, area.YMax);
        if (effect is { Color.A: > 0 })
            DrawRim(outlineWidth + effect.Width, effect.Color);
        if (outlineWidth > 0)
            DrawRim(outlineWidth, outlineColor);
        foreach (var run in _runs)
            context.Write(run.Letters, corner, run.Color is { } c ? ((Color)c).WithAlpha(c.A / 255f * color.A) : color, 0);

        void DrawRim(float width, Color rim)
        {
            foreach (var run in _runs)
                context.Write(run.Letters, corner, rim.WithAlpha(rim.A * color.A), width * size);
        }
    }

    void Build(TextLayout layout, float size)
    {
        _isOld = false;
        Clear();
        var letters = layout.Letters;
        var first = 0;
        var visible = 0;
        while (first < letters.Length)
        {
            var end = first + 1;
            while (end < letters.Length && letters[end].Look.Color == letters[first].Look.Color)
                end++;
            visible = AddRun(letters[first..end], size, visible);
            first = end;
        }
    }

    int AddRun(Span<TextLayout.Letter> letters, float size, int visible)
    {
        var (from, has) = (0, false);
        while (from < letters.Length)
        {
            var (face, scale) = (letters[from].Glyph.Face, letters[from].Look.Scale);
            _glyphs.Clear();
            _points.Clear();
            _turns.Clear();
            for (; from < letters.Length; from++)
            {
                ref readonly var letter = ref letters[from];
                if (letter.IsBlank)
                    continue;
                if (_glyphs.Count == 0)
                    (face, scale) = (letter.Glyph.Face, letter.Look.Scale);
                else if (letter.Glyph.Face != face || letter.Look.Scale != scale)
                    break;
                var turn = _moved?[visible];
                visible++;
                if (letter.Glyph.Id == 0 || turn is { SCos: 0, SSin: 0 })
                    continue;
                _glyphs.Add(letter.Glyph.Id);
                if (turn is { } t)
                    _turns.Add(t);
                else
                    _points.Add(new(letter.Position.X, letter.Position.Y));
            }
            if (_glyphs.Count == 0)
                continue;
            has = true;
            var font = face.AtSize(size * scale);
            if (_moved != null)
                _builder.AddRotationScaleRun(CollectionsMarshal.AsSpan(_glyphs), font, CollectionsMarshal.AsSpan(_turns));
            else
                _builder.AddPositionedRun(CollectionsMarshal.AsSpan(_glyphs), font, CollectionsMarshal.AsSpan(_points));
        }
        if (has && _builder.Build() is { } blob)
            _runs.Add(new(blob, letters[0].Look.Color));
        return visible;
    }

    /// <summary>Fills in the box of each visible letter: its width, and a line's height.</summary>
    public static void FillCorners(TextLayout layout, float size, Rect area, Span<Vector2> corners)
    {
        var at = 0;
        foreach (ref readonly var letter in layout.Letters)
        {
            if (letter.IsBlank)
                continue;
            var own = size * letter.Look.Scale;
            var left = area.X + letter.Position.X;
            var right = left + letter.Glyph.Advance * own;
            var baseline = area.YMax - letter.Position.Y;
            var low = baseline - 0.24f * own;
            var high = baseline + 0.76f * own;
            corners[at] = new(left, low);
            corners[at + 1] = new(left, high);
            corners[at + 2] = new(right, high);
            corners[at + 3] = new(right, low);
            at += 4;
        }
    }

    /// <summary>Takes each letter to where its corners went: moved, turned and scaled evenly.</summary>
    public void Move(TextLayout layout, float size, Rect area, ReadOnlySpan<Vector2> corners)
    {
        Span<Vector2> before = corners.Length <= 512 ? stackalloc Vector2[corners.Length] : new Vector2[corners.Length];
        FillCorners(layout, size, area, before);
        _isOld = true;
        if (_moved?.Length != corners.Length / 4)
            _moved = new SKRotationScaleMatrix[corners.Length / 4];
        var i = 0;
        foreach (ref readonly var letter in layout.Letters)
        {
            if (letter.IsBlank)
                continue;
            // With y downwards. The height tells the turn and the scale, for some letters have no width.
            var (low, high) = (corners[i * 4] * Flip, corners[i * 4 + 1] * Flip);
            var (lowBefore, up) = (before[i * 4] * Flip, before[i * 4 + 1] * Flip - before[i * 4] * Flip);
            var now = high - low;
            var cos = Vector2.Dot(now, up) / up.LengthSquared();
            var sin = (up.X * now.Y - up.Y * now.X) / up.LengthSquared();
            var origin = letter.Position + new Vector2(area.X, -area.YMax) - lowBefore;
            var to = low + new Vector2(cos * origin.X - sin * origin.Y, sin * origin.X + cos * origin.Y) - new Vector2(area.X, -area.YMax);
            _moved[i++] = new(cos, sin, to.X, to.Y);
        }
    }

    static Vector2 Flip => new(1, -1);

    void Clear()
    {
        foreach (var run in _runs)
            run.Letters.Dispose();
        _runs.Clear();
    }

    public void Dispose() => Clear();
}
