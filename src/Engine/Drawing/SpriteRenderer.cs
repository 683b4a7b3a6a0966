namespace Engine;

public enum SpriteDrawMode
{
    /// <summary>Draws the sprite in its own size.</summary>
    Simple,

    /// <summary>Draws it in a given size, with corners and edges kept as they are.</summary>
    Sliced,

    /// <summary>Draws it in a given size, with the middle repeated.</summary>
    Tiled,
}

/// <summary>Shows a sprite in the world.</summary>
public sealed class SpriteRenderer : Renderer
{
    [Authored] Sprite? _sprite;
    [Authored] bool _flipX, _flipY;
    [Authored] SpriteDrawMode _drawMode;
    [Authored] Vector2 _size;

    public Sprite? Sprite { get => _sprite; set => _sprite = value; }

    public bool FlipX { get => _flipX; set => _flipX = value; }

    public bool FlipY { get => _flipY; set => _flipY = value; }

    public SpriteDrawMode DrawMode { get => _drawMode; set => _drawMode = value; }

    /// <summary>The drawn size in units; the sprite's own until it is set, and always when drawn simply.</summary>
    public Vector2 Size
    {
        get => _drawMode == SpriteDrawMode.Simple || _size == default ? _sprite?.Area.Size ?? default : _size;
        set => _size = value;
    }

    public override Bounds Bounds => Transform.ToWorldBounds(Area);

    Rect Area
    {
        get
        {
            if (_sprite == null)
                return default;
            var size = Size;
            var pivot = _sprite.Pivot / _sprite.Size;
            if (_flipX)
                pivot.X = 1 - pivot.X;
            if (_flipY)
                pivot.Y = 1 - pivot.Y;
            return new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }

    protected override void DrawSelf(DrawContext context)
    {
        if (_sprite == null)
            return;
        var area = Area;
        if (_flipX)
            area = new(area.XMax, area.Y, -area.Width, area.Height);
        if (_flipY)
            area = new(area.X, area.YMax, area.Width, -area.Height);
        switch (_drawMode)
        {
            case SpriteDrawMode.Simple:
                context.Draw(_sprite, area, Color);
                break;
            case SpriteDrawMode.Sliced:
                context.DrawSliced(_sprite, area, Color, 1 / _sprite.PixelsPerUnit);
                break;
            case SpriteDrawMode.Tiled:
                context.DrawTiled(_sprite, area, Color, 1 / _sprite.PixelsPerUnit);
                break;
        }
    }
}
