using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

// A text waits until the pictures after it are gathered too, unless one of them lies over it. So the rows of a list need two steps in all,
// and not two each.
public unsafe partial class DrawContext
{
    readonly record struct Writing(
        SKTextBlob Letters, Vector2 At, Matrix3x2 Matrix, SKColor Color, float Pen, SKColorFilter? Filter, Rect Screen);

    static readonly SKPaint _ink = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };

    readonly List<Writing> _texts = [];
    int _verticesBelow, _indicesBelow;   // of what has been gathered, this much is sure not to lie over a waiting text

    /// <summary>Writes letters in the present space, of which the upper left corner of their layout comes to lie at a point.</summary>
    /// <param name="pen">How wide their outline is drawn; 0 fills them.</param>
    internal void Write(SKTextBlob letters, Vector2 at, Color color, float pen)
    {
        var ink = new SKColor(Pack(color));
        Graphics.Note<Matrix3x2>([_state.Matrix]);
        Graphics.Note<long>([letters.Handle, (uint)ink]);
        LetTextsBelow();
        var box = letters.Bounds;
        var area = new Rect(at.X + box.Left - pen, at.Y - box.Bottom - pen, box.Width + 2 * pen, box.Height + 2 * pen);
        _texts.Add(new(letters, at, _state.Matrix, ink, pen, ShadeFilter, Cover([
            Vector2.Transform(area.Min, _state.Matrix), Vector2.Transform(new(area.XMax, area.Y), _state.Matrix),
            Vector2.Transform(area.Max, _state.Matrix), Vector2.Transform(new(area.X, area.YMax), _state.Matrix)])));
        (_verticesBelow, _indicesBelow) = (_vertexCount, _indexCount);
    }

    void DrawTexts()
    {
        foreach (ref readonly var text in CollectionsMarshal.AsSpan(_texts))
        {
            SetMatrix(Matrix3x2.CreateScale(1, -1) * text.Matrix);
            (_ink.Style, _ink.StrokeWidth) = (text.Pen > 0 ? SKPaintStyle.Stroke : SKPaintStyle.Fill, text.Pen);
            (_ink.Color, _ink.ColorFilter) = (text.Color, text.Filter);
            _canvas!.DrawText(text.Letters, text.At.X, -text.At.Y, _ink);
        }
        _texts.Clear();
    }

    /// <summary>Draws the waiting texts, and what was gathered before the last of them, if what came after lies over one.</summary>
    void LetTextsBelow()
    {
        if (_texts.Count == 0 || !IsOverText(Cover(_positions.AsSpan(_verticesBelow.._vertexCount))))
            return;
        var (vertices, indices) = (_verticesBelow, _indicesBelow);
        SubmitFirst(vertices, indices);
        DrawTexts();
        _positions.AsSpan(vertices.._vertexCount).CopyTo(_positions);
        _texture.AsSpan(vertices.._vertexCount).CopyTo(_texture);
        _colors.AsSpan(vertices.._vertexCount).CopyTo(_colors);
        for (var i = indices; i < _indexCount; i++)
            _indices[i - indices] = (ushort)(_indices[i] - vertices);
        (_vertexCount, _indexCount) = (_vertexCount - vertices, _indexCount - indices);
    }

    bool IsOverText(Rect area)
    {
        foreach (ref readonly var text in CollectionsMarshal.AsSpan(_texts))
            if (text.Screen.Overlaps(area))
                return true;
        return false;
    }

    static Rect Cover(ReadOnlySpan<Vector2> points)
    {
        if (points.IsEmpty)
            return default;
        var (min, max) = (points[0], points[0]);
        foreach (var point in points[1..])
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        return Rect.FromCorners(min, max);
    }
}
