using Engine;

namespace Binding;

/// <summary>Switches a picture off when it has nothing to show, for an image without a sprite is a plain area.</summary>
static class PictureExtensions
{
    public static void Show(this Image image, Sprite? sprite)
    {
        image.Sprite = sprite;
        image.Enabled = sprite != null;
    }

    public static void Show(this SpriteRenderer renderer, Sprite? sprite)
    {
        renderer.Sprite = sprite;
        renderer.Enabled = sprite != null;
    }
}
