namespace Engine;

/// <summary>Shows many pictures side by side with their names, as large as they fit.</summary>
sealed class ContactSheet : Drawable
{
    const float NameHeight = 18;
    const float Gap = 10;

    static readonly Color Ink = new Color32(0x4B, 0x23, 0x38, 255);

    Sprite[] _sprites = [];

    public static void Show(string[] names)
    {
        var sheet = new SceneObject("Contact sheet").Add<ContactSheet>();
        sheet._sprites = Array.ConvertAll(names, SpriteLibrary.Find);
    }

    [DrawnAs("gallery/parts")]
    static void ShowParts() => Show(
    [
        "people/waiter#head", "people/waiter#arm-near", "people/waiter#arm-near-upper", "people/waiter#arm-near-upper:ink",
        "people/waiter#arm-near-upper:fill", "people/waiter#body", "people/waiter#leg-near-lower:ink", "people/waiter#face",
        "people/OldMan2#head",
    ]);

    public override Bounds Bounds => new(Vector3.Zero, new(float.MaxValue));

    protected internal override void Draw(DrawContext context)
    {
        var columns = ChooseColumns(context.Size);
        var rows = (_sprites.Length + columns - 1) / columns;
        var cell = new Vector2(context.Size.X / columns, context.Size.Y / rows);
        for (var i = 0; i < _sprites.Length; i++)
        {
            var sprite = _sprites[i];
            var corner = new Vector2(i % columns * cell.X, context.Size.Y - (i / columns + 1) * cell.Y);
            var room = cell - new Vector2(Gap, Gap + NameHeight);
            var scale = Math.Min(Math.Min(room.X / sprite.Size.X, room.Y / sprite.Size.Y), context.Size.Y / 1080 * 2);
            context.Matrix = new(1, 0, 0, -1, 0, context.Size.Y);
            var size = sprite.Size * scale;
            var middle = corner + new Vector2(cell.X / 2, NameHeight + (cell.Y - NameHeight) / 2);
            context.Draw(sprite, new(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y), Color.White);
            var name = sprite.Name[(sprite.Name.LastIndexOf('/') + 1)..];
            DeveloperText.Draw(context, name, new(middle.X, corner.Y + 6), Math.Min(13, cell.X / Math.Max(name.Length, 1) * 1.7f), Ink);
        }
    }

    /// <summary>The number of columns at which the cells come nearest to the shape of the pictures.</summary>
    int ChooseColumns(Vector2 size)
    {
        var (best, largest) = (1, 0f);
        var shape = Vector2.Zero;
        foreach (var sprite in _sprites)
            shape = Vector2.Max(shape, Vector2.Min(sprite.Size, new(400)));
        for (var columns = 1; columns <= _sprites.Length; columns++)
        {
            var rows = (_sprites.Length + columns - 1) / columns;
            var scale = Math.Min((size.X / columns - Gap) / shape.X, (size.Y / rows - Gap - NameHeight) / shape.Y);
            if (scale > largest)
                (best, largest) = (columns, scale);
        }
        return best;
    }
}
