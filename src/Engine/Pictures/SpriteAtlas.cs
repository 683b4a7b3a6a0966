namespace Engine;

/// <summary>The pictures of one folder, found by their short names.</summary>
public readonly record struct SpriteAtlas(string Folder)
{
    /// <summary>The picture of that name, or none.</summary>
    public Sprite? Find(string? name) =>
        !string.IsNullOrEmpty(Folder) && !string.IsNullOrEmpty(name) && SpriteLibrary.Exists($"{Folder}/{name}")
            ? SpriteLibrary.Find($"{Folder}/{name}") : null;

    /// <exception cref="FormatException">No picture is in such a folder.</exception>
    public static SpriteAtlas Parse(string text)
    {
        foreach (var _ in SpriteLibrary.PathsIn(text))
            return new(text.Trim('/'));
        throw new FormatException($"no folder of sprites \"{text}\"{Nearest.Hint(text, SpriteLibrary.Folders)}");
    }
}
