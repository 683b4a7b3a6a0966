using Engine;

namespace SVCore;

/// <summary>The side towards which an image is filled.</summary>
public enum FillDirection
{
    /// <summary>The whole image is shown, however much it is filled.</summary>
    None = -1,
    Right = 0,
    Left = 1,
    Up = 2,
    Down = 3,
}

/// <summary>
/// A partly filled bar whose ends keep their shape. A sector around its pivot makes a gauge of it, and each corner can have a colour of its
/// own.
/// </summary>
public class SlicedFilledImage : Graphic, ILayoutElement, IRaycastFilter
{
    const float Least = 0.001f;   // fills and sides below it are not drawn

    [Authored] Sprite? _sprite;
    [Authored] bool _use4Colors;
    [Authored] Color[] _colors = [];
    [Authored] FillDirection _fillDirection = FillDirection.Right;
    [Authored] float _fillAmount = 1;
    [Authored] bool _fillCenter = true;
    [Authored] bool _useAxisCulling;
    [Authored] float _angleBegin = -90, _angleEnd = 90;
    [Authored] float _pixelsPerUnitMultiplier = 1;
    [Authored] bool _transpose, _flipX, _flipY;
    Sprite? _overrideSprite;

    public Sprite? Sprite { get => _sprite; set => ChangeSprite(ref _sprite, value); }

    /// <summary>The sprite that is shown instead of the usual one for as long as it is set.</summary>
    public Sprite? OverrideSprite { get => DisplayedSprite; set => ChangeSprite(ref _overrideSprite, value); }

    public Sprite? DisplayedSprite => _overrideSprite ?? _sprite;

    /// <summary>True paints each piece of the sprite with <see cref="Colors"/> instead of the image's one colour.</summary>
    public bool Use4Colors { get => _use4Colors; set => SetIfChanged(ref _use4Colors, value); }

    /// <summary>The colours of the lower left, upper left, upper right and lower right corner.</summary>
    public Color[] Colors
    {
        get => _colors;
        set
        {
            _colors = value;
            SetVerticesDirty();
        }
    }

    public FillDirection FillDirection { get => _fillDirection; set => SetIfChanged(ref _fillDirection, value); }

    /// <summary>The part of the image that is shown, from 0 to 1.</summary>
    public float FillAmount { get => _fillAmount; set => SetIfChanged(ref _fillAmount, Math.Clamp(value, 0, 1)); }

    /// <summary>True shows the middle of the sprite too, and not only its borders.</summary>
    public bool FillCenter { get => _fillCenter; set => SetIfChanged(ref _fillCenter, value); }

    /// <summary>True shows only the sector around the pivot between <see cref="AngleBegin"/> and <see cref="AngleEnd"/>.</summary>
    public bool UseAxisCulling { get => _useAxisCulling; set => SetIfChanged(ref _useAxisCulling, value); }

    /// <summary>The angle at which the sector begins, in degrees clockwise from above.</summary>
    public float AngleBegin { get => _angleBegin; set => SetIfChanged(ref _angleBegin, value); }

    public float AngleEnd { get => _angleEnd; set => SetIfChanged(ref _angleEnd, value); }

    /// <summary>Divides the size of the borders. A new value counts from the next change of the image on.</summary>
    public float PixelsPerUnitMultiplier { get => _pixelsPerUnitMultiplier; set => _pixelsPerUnitMultiplier = Math.Max(0.01f, value); }

    /// <summary>True swaps the sprite's axes.</summary>
    public bool Transpose { get => _transpose; set => SetIfChanged(ref _transpose, value); }

    public bool FlipX { get => _flipX; set => SetIfChanged(ref _flipX, value); }

    public bool FlipY { get => _flipY; set => SetIfChanged(ref _flipY, value); }

    public bool HasBorder => DisplayedSprite is { } sprite && sprite.Border != default;

    /// <summary>Pixels of the sprite to one unit of the canvas.</summary>
    public float PixelsPerUnit =>
        (DisplayedSprite?.PixelsPerUnit ?? 100) * _pixelsPerUnitMultiplier / (Canvas?.ReferencePixelsPerUnit ?? 100);

    /// <summary>
    /// The least opacity that stops the pointer, from 0 to 1. It goes through places that are more transparent or not filled. With 0 the
    /// whole rectangle stops it.
    /// </summary>
    public float AlphaHitTestMinimumThreshold { get; set; }

    protected override Sprite? MeshSprite => DisplayedSprite;

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (DisplayedSprite is not { } sprite)
        {
            base.BuildMesh(mesh);
            return;
        }
        if (_fillAmount < Least)
            return;

        // The lines between the pieces, from the lower left: two without a border, four with one.
        var pieces = HasBorder ? 3 : 1;
        Span<Vector2> places = stackalloc Vector2[pieces + 1], texture = stackalloc Vector2[pieces + 1];
        PlaceLines(sprite, places, texture);
        for (var column = 0; column < pieces; column++)
        {
            for (var row = 0; row < pieces; row++)
            {
                if (pieces == 3 && column == 1 && row == 1 && !_fillCenter)
                    continue;
                var piece = Rect.FromCorners(new(places[column].X, places[row].Y), new(places[column + 1].X, places[row + 1].Y));
                var (start, end) = Reach(piece, places[0], places[pieces]);
                if (start >= _fillAmount)
                    continue;
                var part = Rect.FromCorners(new(texture[column].X, texture[row].Y), new(texture[column + 1].X, texture[row + 1].Y));
                AddPiece(mesh, piece, part, (_fillAmount - start) / (end - start));
            }
        }
    }

    void PlaceLines(Sprite sprite, Span<Vector2> places, Span<Vector2> texture)
    {
        var area = Area.Rect;
        (places[0], places[^1]) = (area.Min, area.Max);
        (texture[0], texture[^1]) = (Vector2.Zero, Vector2.One);
        if (places.Length == 4)
        {
            var (low, high) = (new Vector2(sprite.Border.X, sprite.Border.Y), new Vector2(sprite.Border.Z, sprite.Border.W));
            (texture[1], texture[2]) = (low / sprite.Size, Vector2.One - high / sprite.Size);
            if (_transpose)
            {
                (low, high) = (Swap(low), Swap(high));
                (texture[1], texture[2]) = (Swap(texture[1]), Swap(texture[2]));
            }
            if (_flipX)
                (low.X, high.X) = (high.X, low.X);
            if (_flipY)
                (low.Y, high.Y) = (high.Y, low.Y);
            FitBorders(area.Size, ref low, ref high);
            (places[1], places[2]) = (area.Min + low, area.Max - high);
        }
        for (int i = 0, k = texture.Length - 1; i < k; i++, k--)
        {
            if (_flipX)
                (texture[i].X, texture[k].X) = (texture[k].X, texture[i].X);
            if (_flipY)
                (texture[i].Y, texture[k].Y) = (texture[k].Y, texture[i].Y);
        }
    }

    static Vector2 Swap(Vector2 v) => new(v.Y, v.X);

    /// <summary>
    /// Turns the widths of two opposite borders from pixels into units. When the rectangle has no room for them, both become narrower.
    /// </summary>
    void FitBorders(Vector2 size, ref Vector2 low, ref Vector2 high)
    {
        var unit = 1 / PixelsPerUnit;
        var sum = Vector2.Max((low + high) * unit, new(1e-6f));
        var scale = Vector2.Min(size / sum, Vector2.One) * unit;
        (low, high) = (low * scale, high * scale);
    }

    /// <summary>Where a piece begins and ends on the way of the fill, which goes from 0 to 1 over the whole image.</summary>
    (float Start, float End) Reach(Rect piece, Vector2 min, Vector2 max)
    {
        if (_fillDirection == FillDirection.None)
            return (0, 1);
        var isUpright = _fillDirection is FillDirection.Up or FillDirection.Down;
        var length = isUpright ? max.Y - min.Y : max.X - min.X;
        var scale = length > 0 ? 1 / length : 1;
        var (start, end) = isUpright ? (piece.Y - min.Y, piece.YMax - min.Y) : (piece.X - min.X, piece.XMax - min.X);
        return _fillDirection is FillDirection.Left or FillDirection.Down
            ? (1 - end * scale, 1 - start * scale)
            : (start * scale, end * scale);
    }

    void AddPiece(GraphicMesh mesh, Rect place, Rect texture, float fill)
    {
        if (place.Width <= Least || place.Height <= Least)
            return;
        if (fill < 1)
            (place, texture) = (Cut(place, fill), Cut(texture, fill));
        ReadOnlySpan<Vector2> corners = [place.Min, new(place.X, place.YMax), place.Max, new(place.XMax, place.Y)];
        if (!_useAxisCulling || !CullToSector(mesh, corners, place, texture, _angleBegin, _angleEnd - _angleBegin))
            AddFan(mesh, corners, place, texture);
    }

    Rect Cut(Rect r, float fill) => _fillDirection switch
    {
        FillDirection.Right => r with { Width = r.Width * fill },
        FillDirection.Left => r with { X = r.XMax - r.Width * fill, Width = r.Width * fill },
        FillDirection.Up => r with { Height = r.Height * fill },
        FillDirection.Down => r with { Y = r.YMax - r.Height * fill, Height = r.Height * fill },
        _ => r,
    };

    /// <summary>
    /// Adds the part of a piece that lies in the sector. When that is the whole piece, it adds nothing and answers false.
    /// </summary>
    bool CullToSector(GraphicMesh mesh, ReadOnlySpan<Vector2> corners, Rect place, Rect texture, float begin, float angle)
    {
        if (angle >= 360)
            return false;
        if (angle <= 0)
            return true;
        // A sector is the place where two half planes meet. One of more than half a turn is made of two smaller ones.
        if (angle > 180)
        {
            var half = angle / 2;
            return CullToSector(mesh, corners, place, texture, begin, half)
                && CullToSector(mesh, corners, place, texture, begin + half, half);
        }
        Span<Vector2> once = stackalloc Vector2[corners.Length + 1], twice = stackalloc Vector2[corners.Length + 2];
        var (from, to) = (Direction(begin), Direction(begin + angle));
        var count = Clip(corners, new(from.Y, -from.X), once);
        count = Clip(once[..count], new(-to.Y, to.X), twice);
        if (count == corners.Length && corners.SequenceEqual(twice[..count]))
            return false;
        AddFan(mesh, twice[..count], place, texture);
        return true;
    }

    static Vector2 Direction(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new(sin, cos);
    }

    /// <summary>Keeps the part of a convex shape that lies on the side of the origin to which the normal points.</summary>
    static int Clip(ReadOnlySpan<Vector2> shape, Vector2 normal, Span<Vector2> kept)
    {
        var count = 0;
        for (var i = 0; i < shape.Length; i++)
        {
            var (a, b) = (shape[i], shape[(i + 1) % shape.Length]);
            var (heightA, heightB) = (Vector2.Dot(a, normal), Vector2.Dot(b, normal));
            if (heightA >= 0)
                kept[count++] = a;
            if (heightA > 0 && heightB < 0 || heightA < 0 && heightB > 0)
                kept[count++] = Vector2.Lerp(a, b, heightA / (heightA - heightB));
        }
        return count;
    }

    void AddFan(GraphicMesh mesh, ReadOnlySpan<Vector2> shape, Rect place, Rect texture)
    {
        var first = mesh.VertexCount;
        foreach (var at in shape)
        {
            var phase = (at - place.Min) / place.Size;
            var texel = texture.Min + phase * texture.Size;
            mesh.AddVertex(at, ColorAt(phase), _transpose ? Swap(texel) : texel);
        }
        for (var i = 2; i < shape.Length; i++)
            mesh.AddTriangle(first, first + i - 1, first + i);
    }

    Color ColorAt(Vector2 phase)
    {
        if (!_use4Colors || _colors.Length < 4)
            return Color;
        // The colours belong to the corners of the sprite, which are elsewhere when it is transposed.
        var (lowLeft, upLeft, upRight, lowRight) = _transpose
            ? (_colors[1], _colors[2], _colors[3], _colors[0])
            : (_colors[0], _colors[1], _colors[2], _colors[3]);
        return Color.Lerp(Color.Lerp(lowLeft, lowRight, phase.X), Color.Lerp(upLeft, upRight, phase.X), phase.Y);
    }

    bool IRaycastFilter.IsRaycastLocationValid(Vector2 screenPosition, Camera? camera)
    {
        if (AlphaHitTestMinimumThreshold <= 0)
            return true;
        if (AlphaHitTestMinimumThreshold > 1)
            return false;
        if (DisplayedSprite is not { } sprite)
            return true;
        if (!Area.TryScreenToLocal(screenPosition, camera, out var local))
            return false;
        var at = ToSprite(sprite, local - Area.Rect.Min) / sprite.Size;
        var isFilled = _fillDirection switch
        {
            FillDirection.Right => _fillAmount >= at.X,
            FillDirection.Left => _fillAmount >= 1 - at.X,
            FillDirection.Up => _fillAmount >= at.Y,
            FillDirection.Down => _fillAmount >= 1 - at.Y,
            _ => true,
        };
        if (!isFilled)
            return false;
        if (sprite.ReadAlpha(at) is { } alpha)
            return alpha >= AlphaHitTestMinimumThreshold;
        Log.Error("Using alphaHitTestMinimumThreshold greater than 0 on Image whose sprite texture cannot be read."
            + $" {sprite.Name} is not drawn yet. Also make sure to disable sprite packing for this sprite.", this);
        return true;
    }

    /// <summary>The pixel of the sprite that is shown at a point of the rectangle.</summary>
    Vector2 ToSprite(Sprite sprite, Vector2 at)
    {
        var (low, high) = (new Vector2(sprite.Border.X, sprite.Border.Y), new Vector2(sprite.Border.Z, sprite.Border.W));
        var (shownLow, shownHigh) = (low, high);
        var size = Area.Rect.Size;
        FitBorders(size, ref shownLow, ref shownHigh);
        return new(Along(at.X, size.X, shownLow.X, shownHigh.X, low.X, high.X, sprite.Size.X),
            Along(at.Y, size.Y, shownLow.Y, shownHigh.Y, low.Y, high.Y, sprite.Size.Y));

        static float Along(float at, float size, float shownLow, float shownHigh, float low, float high, float whole)
        {
            if (at < shownLow)
                return at / shownLow * low;
            if (size - at < shownHigh)
                return whole - (size - at) / shownHigh * high;
            var middle = size - shownLow - shownHigh;
            return middle <= 0 ? low : low + (at - shownLow) / middle * (whole - low - high);
        }
    }

    void ChangeSprite(ref Sprite? field, Sprite? value)
    {
        if (field == value)
            return;
        field = value;
        SetAllDirty();
    }

    void SetIfChanged<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetVerticesDirty();
    }

    public float MinWidth => 0;
    public float MinHeight => 0;
    public float PreferredWidth => DisplayedSprite is { } s ? (s.Border.X + s.Border.Z) / PixelsPerUnit : 0;
    public float PreferredHeight => DisplayedSprite is { } s ? (s.Border.Y + s.Border.W) / PixelsPerUnit : 0;
    public float FlexibleWidth => -1;
    public float FlexibleHeight => -1;
    public int LayoutPriority => 0;
}
