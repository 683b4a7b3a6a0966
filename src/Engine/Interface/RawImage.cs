namespace Engine;

/// <summary>A picture made while the game runs, such as what a camera has drawn, over the whole rectangle.</summary>
public sealed class RawImage : Graphic
{
    [Authored] Sprite? _texture;

    public Sprite? Texture { get => _texture; set => _texture = value; }

    protected override void Draw(DrawContext context)
    {
        if (_texture == null)
            context.Fill(Area.Rect, Color);
        else if (!_texture.IsDestroyed)
            context.Draw(_texture, Area.Rect, Color);
    }
}
