using SkiaSharp;

namespace Engine;

// Of a large upright picture, what is empty is left out, and what is solid is drawn without a look at what lies below.
public unsafe partial class DrawContext
{
    /// <summary>Pixels of the screen that are worth a step of their own.</summary>
    const float WorthStep = 200 * 200;

    /// <summary>Whether large pictures are drawn in parts.</summary>
    internal virtual bool UsesParts => true;

    /// <summary>Draws a whole picture over an area in the present space.</summary>
    void AddPicture(Picture picture, Rect area, uint color)
    {
        var (source, m) = (picture.Source, _state.Matrix);
        var (low, high) = (new Vector2(source.X, source.Y + source.W), new Vector2(source.X + source.Z, source.Y));
        var (from, to) = (Vector2.Transform(area.Min, m), Vector2.Transform(area.Max, m));
        if (picture.Parts.Length == 0 || !IsUpright || !IsLarge(from, to) || NeedsMipmaps(source.Z, Math.Abs(to.X - from.X)) || !UsesParts)
        {
            Reserve(4, 6);
            AddQuad(area, low, high, color);
            return;
        }
        UseMipmaps(false);
        var scale = (to - from) / (high - low);
        foreach (var part in picture.Parts)
        {
            var (a, b) = (Cut(part.Min), Cut(part.Max));
            var (textureA, textureB) = (low + (a - from) / scale, low + (b - from) / scale);
            if (part.IsSolid && color >> 24 == 255 && IsLarge(a, b))
                AddSolid(a, b, textureA, textureB, color);
            else
                AddBox(a, b, textureA, textureB, color);
        }

        // Between the pixels of the screen, so that none is missed or painted twice. Only the picture's own edge stays where it is.
        Vector2 Cut(Vector2 texture)
        {
            var place = from + (texture - low) * scale;
            var isOuterX = texture.X == low.X || texture.X == high.X;
            var isOuterY = texture.Y == low.Y || texture.Y == high.Y;
            return new(isOuterX ? place.X : MathF.Round(place.X), isOuterY ? place.Y : MathF.Round(place.Y));
        }
    }

    /// <summary>Draws a page that has the size of the screen, pixel on pixel.</summary>
    internal void DrawScreen(AtlasPage page, PicturePart[] parts)
    {
        Flush();
        _page = page;
        UseMipmaps(false);
        foreach (var (min, max, isSolid) in parts)
            if (isSolid && IsLarge(min, max))
                AddSolid(min, max, min, max, uint.MaxValue);
        foreach (var (min, max, isSolid) in parts)
            if (!isSolid || !IsLarge(min, max))
                AddBox(min, max, min, max, uint.MaxValue);
    }

    bool IsUpright => _state.Matrix is { M12: 0, M21: 0 };

    static bool IsLarge(Vector2 from, Vector2 to) => Math.Abs((to.X - from.X) * (to.Y - from.Y)) >= WorthStep;

    void AddBox(Vector2 a, Vector2 b, Vector2 textureA, Vector2 textureB, uint color)
    {
        Reserve(4, 6);
        var first = _vertexCount;
        Add(a, textureA, color);
        Add(new(b.X, a.Y), new(textureB.X, textureA.Y), color);
        Add(b, textureB, color);
        Add(new(a.X, b.Y), new(textureA.X, textureB.Y), color);
        AddIndices(first);
    }

    /// <summary>
    /// Covers whole pixels without mixing colours. One triangle reaches over all of them and is cut off: a card that works square by square
    /// drops whatever it was to draw before in each square that a triangle covers.
    /// </summary>
    void AddSolid(Vector2 a, Vector2 b, Vector2 textureA, Vector2 textureB, uint color)
    {
        FlushPage();
        var (min, max) = (Vector2.Min(a, b), Vector2.Max(a, b));
        _canvas!.Save();
        SetMatrix(Matrix3x2.Identity);
        _canvas.ClipRect(new SKRect(min.X, min.Y, max.X, max.Y));
        Add(a, textureA, color);
        Add(new(2 * b.X - a.X, a.Y), new(2 * textureB.X - textureA.X, textureA.Y), color);
        Add(new(a.X, 2 * b.Y - a.Y), new(textureA.X, 2 * textureB.Y - textureA.Y), color);
        _indices[0] = 0;
        _indices[1] = 1;
        _indices[2] = 2;
        _indexCount = 3;
        _paint.BlendMode = SKBlendMode.Src;
        FlushPage();
        _paint.BlendMode = SKBlendMode.SrcOver;
        _canvas.Restore();
    }

    /// <summary>
    /// Tells the card that a stretched picture is about to hide what lies below its solid part. Its own pieces are too narrow for that.
    /// </summary>
    void HideBelow(Picture picture, ReadOnlySpan<float> fromX, ReadOnlySpan<float> toX, ReadOnlySpan<float> fromY, ReadOnlySpan<float> toY)
    {
        if (picture.Parts is not [{ IsSolid: true } solid, ..] || !IsUpright || !UsesParts)
            return;
        var (source, covered) = (picture.Source, picture.Covered);
        var unit = covered.Size / new Vector2(source.Z, source.W);
        var (left, right) = (covered.X + (solid.Min.X - source.X) * unit.X, covered.X + (solid.Max.X - source.X) * unit.X);
        var (bottom, top) = (covered.YMax - (solid.Max.Y - source.Y) * unit.Y, covered.YMax - (solid.Min.Y - source.Y) * unit.Y);
        var a = Vector2.Transform(new(Stretch(left, fromX, toX), Stretch(bottom, fromY, toY)), _state.Matrix);
        var b = Vector2.Transform(new(Stretch(right, fromX, toX), Stretch(top, fromY, toY)), _state.Matrix);
        var (min, max) = (Vector2.Min(a, b), Vector2.Max(a, b));
        (min, max) = (new(MathF.Ceiling(min.X), MathF.Ceiling(min.Y)), new(MathF.Floor(max.X), MathF.Floor(max.Y)));
        var anywhere = (solid.Min + solid.Max) / 2;
        if (IsLarge(min, max))
            AddSolid(min, max, anywhere, anywhere, uint.MaxValue);
    }

    /// <summary>Where a point of a sprite comes to lie along an axis of which only the middle is stretched.</summary>
    static float Stretch(float at, ReadOnlySpan<float> from, ReadOnlySpan<float> to)
    {
        var part = at < from[1] ? 0 : at < from[2] ? 1 : 2;
        return to[part] + (at - from[part]) / (from[part + 1] - from[part]) * (to[part + 1] - to[part]);
    }
}
