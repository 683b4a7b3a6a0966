namespace Engine;

public unsafe partial class DrawContext
{
    /// <summary>Draws a sprite in its own size, with its pivot at the origin.</summary>
    public void Draw(Sprite sprite, Color color) => Draw(sprite, sprite.Area, color);

    /// <summary>Draws a sprite stretched over an area. A negative width or height mirrors it.</summary>
    public void Draw(Sprite sprite, Rect area, Color color)
    {
        if (Choose(sprite) is not { } picture)
            return;
        var packed = Pack(color);
        if (packed >> 24 == 0)
            return;
        // Only what has pixels is drawn. Parts of figures have some outside their size too.
        var (covered, scale) = (picture.Covered, area.Size / sprite.Size);
        var place = new Rect(area.X + covered.X * scale.X, area.Y + covered.Y * scale.Y, covered.Width * scale.X, covered.Height * scale.Y);
        AddPicture(picture, place, packed);
    }

    /// <summary>Draws a part of a sprite, given in its pixels, stretched over an area.</summary>
    public void Draw(Sprite sprite, Rect part, Rect area, Color color)
    {
        if (Choose(sprite) is { } picture)
            AddPart(picture, part, area, Pack(color));
    }

    /// <summary>Stretches only what lies inside the sprite's borders, which take the given units a pixel.</summary>
    public void DrawSliced(Sprite sprite, Rect area, Color color, float unitsPerPixel, bool fillCenter = true)
    {
        if (Choose(sprite) is not { } picture)
            return;
        var packed = Pack(color);
        Span<float> fromX = stackalloc float[4], fromY = stackalloc float[4], toX = stackalloc float[4], toY = stackalloc float[4];
        Slice(sprite.Size.X, sprite.Border.X, sprite.Border.Z, area.X, area.Width, unitsPerPixel, fromX, toX);
        Slice(sprite.Size.Y, sprite.Border.Y, sprite.Border.W, area.Y, area.Height, unitsPerPixel, fromY, toY);
        if (packed >> 24 == 255 && fillCenter)
            HideBelow(picture, fromX, toX, fromY, toY);
        if (packed >> 24 == 0)
            return;
        var (source, covered) = (picture.Source, picture.Covered);
        var m = _state.Matrix;
        Trim(covered.X, covered.XMax, fromX, toX);
        Trim(covered.Y, covered.YMax, fromY, toY);
        var perPixel = new Vector2(source.Z, source.W) / covered.Size;
        UseMipmaps(NeedsMipmaps(source.Z, new Vector2(m.M11, m.M12).Length() * MathF.Abs(toX[3] - toX[0])));
        Reserve(16, 54);
        var first = _vertexCount;
        // Neighbours share their corners, for the smallest gap between them would let a line of what lies below shine through.
        for (var y = 0; y < 4; y++)
            for (var x = 0; x < 4; x++)
                Add(Vector2.Transform(new(toX[x], toY[y]), m),
                    new(source.X + (fromX[x] - covered.X) * perPixel.X, source.Y + (covered.YMax - fromY[y]) * perPixel.Y), packed);
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                if (x != 1 || y != 1 || fillCenter)
                {
                    var corner = first + y * 4 + x;
                    AddIndices(corner, corner + 1, corner + 5, corner + 4);
                }
    }

    /// <summary>Moves the ends of the three parts of one axis to where the sprite has pixels.</summary>
    static void Trim(float min, float max, Span<float> from, Span<float> to)
    {
        Span<float> ends = stackalloc float[4];
        for (var i = 0; i < 4; i++)
        {
            var end = Math.Clamp(from[i], min, max);
            ends[i] = end == from[i] ? to[i] : Stretch(end, from, to);
        }
        for (var i = 0; i < 4; i++)
            from[i] = Math.Clamp(from[i], min, max);
        ends.CopyTo(to);
    }

    /// <summary>Keeps corners and edges, and repeats what lies between them.</summary>
    public void DrawTiled(Sprite sprite, Rect area, Color color, float unitsPerPixel)
    {
        if (Choose(sprite) is not { } picture)
            return;
        var packed = Pack(color);
        Span<float> fromX = stackalloc float[4], fromY = stackalloc float[4], toX = stackalloc float[4], toY = stackalloc float[4];
        Slice(sprite.Size.X, sprite.Border.X, sprite.Border.Z, area.X, area.Width, unitsPerPixel, fromX, toX);
        Slice(sprite.Size.Y, sprite.Border.Y, sprite.Border.W, area.Y, area.Height, unitsPerPixel, fromY, toY);
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                Repeat(picture, new(fromX[x], fromY[y], fromX[x + 1] - fromX[x], fromY[y + 1] - fromY[y]),
                    new(toX[x], toY[y], toX[x + 1] - toX[x], toY[y + 1] - toY[y]), unitsPerPixel, packed);
    }

    void Repeat(Picture picture, Rect part, Rect area, float unitsPerPixel, uint color)
    {
        if (part.Width <= 0 || part.Height <= 0 || area.Width == 0 || area.Height == 0)
            return;
        var width = part.Width * MathF.CopySign(unitsPerPixel, area.Width);
        var height = part.Height * MathF.CopySign(unitsPerPixel, area.Height);
        var step = new Vector2(width, height);
        // The last one of a row and of a column is cut.
        for (float doneY = 0; MathF.Abs(doneY) < MathF.Abs(area.Height) - 1e-4f; doneY += step.Y)
        {
            var shareY = Math.Min(1, (area.Height - doneY) / step.Y);
            for (float doneX = 0; MathF.Abs(doneX) < MathF.Abs(area.Width) - 1e-4f; doneX += step.X)
            {
                var shareX = Math.Min(1, (area.Width - doneX) / step.X);
                AddPart(picture, part with { Width = part.Width * shareX, Height = part.Height * shareY },
                    new(area.X + doneX, area.Y + doneY, step.X * shareX, step.Y * shareY), color);
            }
        }
    }

    /// <summary>Where the three parts of one axis begin in the sprite and on the area. Borders too wide for the area shrink.</summary>
    static void Slice(float size, float low, float high, float start, float length, float unitsPerPixel, Span<float> from, Span<float> to)
    {
        from[0] = 0;
        from[1] = low;
        from[2] = size - high;
        from[3] = size;
        var scale = unitsPerPixel;
        if ((low + high) * scale > MathF.Abs(length) && low + high > 0)
            scale = MathF.Abs(length) / (low + high);
        scale = MathF.CopySign(scale, length);
        to[0] = start;
        to[1] = start + low * scale;
        to[2] = start + length - high * scale;
        to[3] = start + length;
    }

    /// <summary>Draws a plain rectangle.</summary>
    public void Fill(Rect area, Color color)
    {
        var packed = Pack(color);
        if (packed >> 24 == 0)
            return;
        var white = BeginPlain();
        Reserve(4, 6);
        AddQuad(area, white, white, packed);
    }

    /// <summary>Replaces the whole picture by one colour.</summary>
    public void Clear(Color color)
    {
        Flush();
        var c = color.ToArgb();
        _canvas!.Clear(new SkiaSharp.SKColor(c));
    }

    /// <summary>Covers the whole picture with one colour.</summary>
    public void Fill(Color color)
    {
        Push();
        Matrix = Matrix3x2.Identity;
        Fill(new Rect(0, 0, Size.X, Size.Y), color);
        Pop();
    }

    /// <summary>Draws triangles, of three indices each; without a sprite they are plain colour.</summary>
    public void DrawMesh(Sprite? sprite, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, Color color)
    {
        if (vertices.IsEmpty || vertices.Length > MostVertices)
            return;
        var (source, covered) = (default(Vector4), default(Rect));
        if (sprite != null)
        {
            if (Choose(sprite) is not { } picture)
                return;
            (source, covered) = (picture.Source, picture.Covered);
        }
        var white = sprite == null ? BeginPlain() : default;
        Reserve(vertices.Length, indices.Length);
        var first = _vertexCount;
        foreach (var v in vertices)
        {
            var place = white;
            if (sprite != null)
            {
                var at = v.Texture * sprite.Size;
                var x = source.X + (at.X - covered.X) / covered.Width * source.Z;
                var y = source.Y + (covered.YMax - at.Y) / covered.Height * source.W;
                place = new(x, y);
            }
            Add(Vector2.Transform(v.Position, _state.Matrix), place, Pack(v.Color * color));
        }
        foreach (var i in indices)
            _indices[_indexCount++] = (ushort)(first + i);
    }

    /// <summary>Makes the sprite's page the one that is gathered for. In a window, there is none while its pixels are being made.</summary>
    Picture? Choose(Sprite sprite)
    {
        var picture = sprite.Picture;
        if (picture.Page is not { } page)
        {
            PictureLoader.Ask(picture);
            if (Graphics.WaitsForPictures)
                PictureLoader.Finish();
            page = picture.Page!;
            if (page == null)
            {
                Graphics.IsWhole &= picture.Origin == null;   // else it is on its way
                return null;
            }
        }
        picture.LastWanted = PictureLoader.Season;
        if (page == _page)
            return picture;
        if (_page == null && _vertexCount > 0 && page.White is { } white)
        {
            // Plain shapes that came before can stay: the page has a spot for them.
            Array.Fill(_texture, white, 0, _vertexCount);
        }
        else
            Flush();
        _page = page;
        return picture;
    }

    /// <summary>Where the page that is gathered for is plain white.</summary>
    Vector2 BeginPlain()
    {
        if (_page is { White: null })
            Flush();
        return _page?.White ?? default;
    }

    void AddPart(Picture picture, Rect part, Rect area, uint color)
    {
        if (color >> 24 == 0)
            return;
        var (source, covered) = (picture.Source, picture.Covered);
        if (part != covered && !Trim(covered, ref part, ref area))
            return;
        var perPixel = new Vector2(source.Z / covered.Width, source.W / covered.Height);
        var low = new Vector2(source.X + (part.X - covered.X) * perPixel.X, source.Y + (covered.YMax - part.Y) * perPixel.Y);
        var high = new Vector2(low.X + part.Width * perPixel.X, low.Y - part.Height * perPixel.Y);
        Reserve(4, 6);
        AddQuad(area, low, high, color);
    }

    /// <summary>Leaves only what has pixels of a part, and of the area that it goes to.</summary>
    static bool Trim(Rect covered, ref Rect part, ref Rect area)
    {
        var min = Vector2.Max(part.Min, covered.Min);
        var max = Vector2.Min(part.Max, covered.Max);
        if (min.X >= max.X || min.Y >= max.Y)
            return false;
        var scale = area.Size / part.Size;
        var corner = new Vector2(area.X, area.Y) + (min - new Vector2(part.X, part.Y)) * scale;
        var covering = (max - min) * scale;
        area = new(corner.X, corner.Y, covering.X, covering.Y);
        part = Rect.FromCorners(min, max);
        return true;
    }

    void AddQuad(Rect area, Vector2 low, Vector2 high, uint color)
    {
        ref readonly var m = ref _state.Matrix;
        var origin = Vector2.Transform(area.Min, m);
        var x = new Vector2(m.M11, m.M12) * area.Width;
        var y = new Vector2(m.M21, m.M22) * area.Height;
        if (high.X > low.X)
            UseMipmaps(NeedsMipmaps(high.X - low.X, x.Length()));
        var first = _vertexCount;
        Add(origin, low, color);
        Add(origin + x, new(high.X, low.Y), color);
        Add(origin + x + y, high, color);
        Add(origin + y, new(low.X, high.Y), color);
        AddIndices(first);
    }

    /// <summary>
    /// Whether a picture needs its smaller copies. Mixing the four nearest pixels is smooth down to half of its size, and of a speck
    /// nobody sees more.
    /// </summary>
    static bool NeedsMipmaps(float pixels, float length) => pixels > 3 * length && length > 12;

    void UseMipmaps(bool on)
    {
        if (_isShrinking == on)
            return;
        FlushPage();
        _isShrinking = on;
    }

    void AddIndices(int first) => AddIndices(first, first + 1, first + 2, first + 3);

    void AddIndices(int a, int b, int c, int d)
    {
        var to = _indices.AsSpan(_indexCount, 6);
        to[0] = (ushort)a;
        to[1] = (ushort)b;
        to[2] = (ushort)c;
        to[3] = (ushort)a;
        to[4] = (ushort)c;
        to[5] = (ushort)d;
        _indexCount += 6;
    }

    void Add(Vector2 position, Vector2 texture, uint color)
    {
        _positions[_vertexCount] = position;
        _texture[_vertexCount] = texture;
        _colors[_vertexCount++] = color;
    }

    uint Pack(Color color) => Color.FromVector(color.ToVector() * _state.Tint).ToArgb();

    void Reserve(int vertices, int indices)
    {
        if (_vertexCount + vertices > MostVertices)
            FlushPage();
        if (_vertexCount + vertices > _positions.Length)
        {
            var length = Math.Max(_positions.Length * 2, _vertexCount + vertices);
            Array.Resize(ref _positions, length);
            Array.Resize(ref _texture, length);
            Array.Resize(ref _colors, length);
        }
        if (_indexCount + indices > _indices.Length)
            Array.Resize(ref _indices, Math.Max(_indices.Length * 2, _indexCount + indices));
    }
}
