using Engine;

namespace Binding;

/// <summary>Several folders of pictures, asked one after the other.</summary>
public static class SpriteAtlases
{
    public static Sprite? FindSprite(this SpriteAtlas[] atlases, string? name)
    {
        foreach (var atlas in atlases)
        {
            if (atlas.Find(name) is { } sprite)
                return sprite;
        }
        return null;
    }
}
