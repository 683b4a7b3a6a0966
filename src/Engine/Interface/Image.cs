using System.Linq;

namespace Engine;

public enum ImageType
{
    /// <summary>The sprite is stretched over the rectangle.</summary>
    Simple = 0,

    /// <summary>The corners of the sprite keep their size, its edges and its middle are stretched.</summary>
    Sliced = 1,

    /// <summary>The sprite is repeated in its own size.</summary>
    Tiled = 2,

    /// <summary>The sprite is shown in part, like a bar or a clock.</summary>
    Filled = 3,
}

public enum FillMethod
{
    Horizontal = 0,
    Vertical = 1,

    /// <summary>Fills around the centre, clockwise from the top.</summary>
    Radial = 2,
}

/// <summary>A sprite on a canvas; without a sprite a plain rectangle of its colour.</summary>
public class Image : Graphic, ILayoutElement
{
    /// <summary>Up to how many pixels a side an enlarged sprite gets. What is larger is mostly light and shade.</summary>
    const float LargestFine = 512;

    [Authored] Sprite? _sprite;
    [Authored] ImageType _type;
    [Authored] FillMethod _fillMethod = FillMethod.Radial;
    [Authored] float _fillAmount = 1;
    [Authored] bool _fillReversed;     // from the right, from the top or against the clock
    [Authored] bool _preserveAspect;   // the sprite is fitted into the rectangle instead of being stretched
    [Authored] bool _fillCenter = true;
    [Authored] float _pixelsPerUnitMultiplier = 1;
    Sprite? _overrideSprite, _drawnSprite;

    /// <summary>The sprite that the image has for good.</summary>
    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (_sprite == value)
                return;
            var resized = _sprite?.Size != value?.Size;
            _sprite = value;
            if (resized)
                SetAllDirty();
            else
                SetVerticesDirty();
        }
    }

    /// <summary>A sprite that is shown instead of the image's own for as long as it is set.</summary>
    public Sprite? OverrideSprite
    {
        get => _overrideSprite;
        set
        {
            if (_overrideSprite == value)
                return;
            _overrideSprite = value;
            SetVerticesDirty();
        }
    }

    public Sprite? DisplayedSprite => _overrideSprite ?? _sprite;

    /// <summary>How many times larger than it was drawn a sprite is shown here, as far as that is worth more pixels.</summary>
    float EnlargementOf(Sprite sprite)
    {
        if (_type is ImageType.Sliced or ImageType.Tiled || Canvas is not { } canvas)
            return 1;
        var stretch = Area.Rect.Size / sprite.Size;
        var scale = Transform.WorldScale.X / canvas.Transform.WorldScale.X;   // less than 1 while a window opens
        return Math.Min(Math.Min(stretch.X, stretch.Y) * Math.Max(1, scale), LargestFine / Math.Max(sprite.Size.X, sprite.Size.Y));
    }

    public ImageType Type { get => _type; set => Change(ref _type, value); }

    public FillMethod FillMethod { get => _fillMethod; set => Change(ref _fillMethod, value); }

    /// <summary>The part of a filled image that is shown, from 0 to 1.</summary>
    public float FillAmount { get => _fillAmount; set => Change(ref _fillAmount, Math.Clamp(value, 0, 1)); }

    /// <summary>Whether the middle of a sliced image is drawn. Without it the image is a mere frame.</summary>
    public bool FillCenter { get => _fillCenter; set => Change(ref _fillCenter, value); }

    /// <summary>How much smaller than usual borders and tiles are.</summary>
    public float PixelsPerUnitMultiplier
    {
        get => _pixelsPerUnitMultiplier;
        set => Change(ref _pixelsPerUnitMultiplier, Math.Max(0.01f, value));
    }

    /// <summary>The size of one pixel of the sprite on this canvas.</summary>
    public float UnitsPerPixel =>
        (Canvas?.ReferencePixelsPerUnit ?? 100) / ((DisplayedSprite?.PixelsPerUnit ?? 100) * _pixelsPerUnitMultiplier);

    /// <summary>Gives the rectangle the size of the sprite.</summary>
    public void SetNativeSize()
    {
        if (DisplayedSprite is not { } sprite)
            return;
        Area.AnchorMax = Area.AnchorMin;
        Area.SizeDelta = sprite.Size * UnitsPerPixel;
    }

    protected override bool IsReady
    {
        get
        {
            if (DisplayedSprite is not { } sprite)
                return true;
            var fine = sprite.Enlarged(EnlargementOf(sprite));
            fine.Prepare();
            return fine.IsReady;
        }
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        _drawnSprite = null;   // what it has shown elsewhere, such as the wish of another guest, is over
        DisplayedSprite?.PrepareFor(this);
    }

    /// <summary>Has the pictures made of all that an object may show later, also of what is switched off now.</summary>
    public static void PrepareAll(SceneObject shown)
    {
        foreach (var image in shown.GetAllInChildren<Image>(includeInactive: true))
            image.DisplayedSprite?.Prepare();
    }

    /// <summary>
    /// Loads the pictures of all that an object may show, and ends when they are there. A template can be loaded so, and its copies are
    /// whole from their first frame.
    /// </summary>
    public static async Task LoadAllAsync(SceneObject shown)
    {
        PrepareAll(shown);
        if (Graphics.IsLive)
            await Wait.Until(() => AreAllReady(shown));
    }

    static bool AreAllReady(SceneObject shown) =>
        shown.GetAllInChildren<Image>(includeInactive: true).All(static image => image.DisplayedSprite is not { IsReady: false });

    /// <summary>Chooses the sprite to draw: the picture of before stays until the new one is there with all its pixels.</summary>
    Sprite? ChooseSprite()
    {
        if (DisplayedSprite is not { } displayed)
        {
            _drawnSprite = null;
            return null;
        }
        var enlargement = EnlargementOf(displayed);
        var isOther = displayed.Picture.Origin != _drawnSprite?.Picture.Origin;
        if (isOther && _drawnSprite is { IsReady: true } && !Graphics.WaitsForPictures
            && displayed.Enlarged(enlargement) is { IsReady: false } wanted)
        {
            wanted.Prepare();
            return _drawnSprite;
        }
        _drawnSprite = displayed.EnlargedIfReady(enlargement);
        return _drawnSprite;
    }

    protected override void Draw(DrawContext context)
    {
        var area = Area.Rect;
        if (Material is { Gradient.Count: > 1 } painted)
        {
            DrawGradient(context, area, painted.Gradient);
            return;
        }
        if (ChooseSprite() is not { } sprite)
        {
            context.Fill(area, Color);
            return;
        }
        if (_preserveAspect && _type is ImageType.Simple or ImageType.Filled)
            area = Fit(sprite.Size, area);
        switch (_type)
        {
            case ImageType.Sliced when sprite.Border != default:
                context.DrawSliced(sprite, area, Color, UnitsPerPixel, _fillCenter);
                break;
            case ImageType.Tiled:
                context.DrawTiled(sprite, area, Color, UnitsPerPixel);
                break;
            case ImageType.Filled when _fillMethod == FillMethod.Radial && _fillAmount < 1:
                base.Draw(context);
                break;
            case ImageType.Filled when _fillAmount < 1:
                DrawPart(context, sprite, area);
                break;
            default:
                context.Draw(sprite, area, Color);
                break;
        }
    }

    void DrawGradient(DrawContext context, Rect area, IReadOnlyList<Color> colors)
    {
        Span<Vertex> corners = stackalloc Vertex[colors.Count * 2];
        Span<ushort> indices = stackalloc ushort[(colors.Count - 1) * 6];
        for (var i = 0; i < colors.Count; i++)
        {
            var phase = 1 - i / (colors.Count - 1f);
            var y = area.Y + area.Height * phase;
            corners[i * 2] = new(new(area.X, y), colors[i], new(0, phase));
            corners[i * 2 + 1] = new(new(area.XMax, y), colors[i], new(1, phase));
            if (i == 0)
                continue;
            // Two triangles between this pair of corners and the one above.
            for (var k = 0; k < 6; k++)
                indices[(i - 1) * 6 + k] = (ushort)(i * 2 - 2 + (k < 3 ? k : 6 - k));
        }
        context.DrawMesh(DisplayedSprite, corners, indices, Color);
    }

    void DrawPart(DrawContext context, Sprite sprite, Rect area)
    {
        var part = sprite.Rect;
        if (_fillMethod == FillMethod.Horizontal)
        {
            var from = _fillReversed ? 1 - _fillAmount : 0;
            part = part with { X = part.Width * from, Width = part.Width * _fillAmount };
            area = area with { X = area.X + area.Width * from, Width = area.Width * _fillAmount };
        }
        else
        {
            var from = _fillReversed ? 1 - _fillAmount : 0;
            part = part with { Y = part.Height * from, Height = part.Height * _fillAmount };
            area = area with { Y = area.Y + area.Height * from, Height = area.Height * _fillAmount };
        }
        if (part.Width > 0 && part.Height > 0)
            context.Draw(sprite, part, area, Color);
    }

    static Rect Fit(Vector2 size, Rect area)
    {
        if (size.X <= 0 || size.Y <= 0)
            return area;
        var fitted = size * Math.Min(area.Width / size.X, area.Height / size.Y);
        return Rect.FromCorners(area.Center - fitted / 2, area.Center + fitted / 2);
    }

    protected override Sprite? MeshSprite => _drawnSprite;

    /// <summary>The sector of a clock: a fan around the centre that turns the corners of the rectangle.</summary>
    protected override void BuildMesh(GraphicMesh mesh)
    {
        var area = Area.Rect;
        if (_preserveAspect && DisplayedSprite is { } sprite)
            area = Fit(sprite.Size, area);
        var end = _fillAmount * MathF.Tau;
        if (end <= 0)
            return;
        mesh.AddVertex(area.Center, Color, new(0.5f));
        AddRim(mesh, area, 0);
        for (var corner = MathF.PI / 4; corner < end; corner += MathF.PI / 2)
            AddRim(mesh, area, corner);
        AddRim(mesh, area, end);
        for (var i = 2; i < mesh.VertexCount; i++)
            mesh.AddTriangle(0, i - 1, i);
    }

    void AddRim(GraphicMesh mesh, Rect area, float angle)
    {
        var way = new Vector2(MathF.Sin(_fillReversed ? -angle : angle), MathF.Cos(angle));
        way *= 0.5f / Math.Max(Math.Abs(way.X), Math.Abs(way.Y));
        mesh.AddVertex(area.Center + way * area.Size, Color, new Vector2(0.5f) + way);
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetVerticesDirty();
    }

    public virtual float MinWidth => 0;
    public virtual float MinHeight => 0;
    public virtual float PreferredWidth => NaturalSize.X * UnitsPerPixel;
    public virtual float PreferredHeight => NaturalSize.Y * UnitsPerPixel;
    public virtual float FlexibleWidth => -1;
    public virtual float FlexibleHeight => -1;
    public virtual int LayoutPriority => 0;

    /// <summary>The size in pixels that shows the sprite best. Of a sliced or tiled one only the borders must have room.</summary>
    Vector2 NaturalSize
    {
        get
        {
            if (DisplayedSprite is not { } sprite)
                return Vector2.Zero;
            if (_type is ImageType.Sliced or ImageType.Tiled)
                return new(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W);
            return sprite.Size;
        }
    }
}
