namespace Engine;

/// <summary>
/// A picture that can be drawn. Its pixels are the units of its drawing, whatever the window's size:
/// how finely it was rasterised is nobody's business.
/// </summary>
public sealed class Sprite : Asset
{
    Sprite? _enlarged;   // the same picture with more pixels

    /// <summary>An empty picture, for places at which nothing shall be seen.</summary>
    public static readonly Sprite Clear = new(new(), Vector2.One, default, 100, default) { Name = "clear" };

    internal Sprite(Picture picture, Vector2 size, Vector2 pivot, float pixelsPerUnit, Vector4 border)
    {
        Picture = picture;
        (Size, Pivot, PixelsPerUnit, Border) = (size, pivot, pixelsPerUnit, border);
    }

    /// <summary>The size of the picture in its own pixels.</summary>
    public Vector2 Size { get; }

    /// <summary>The whole picture, in pixels from its lower left corner.</summary>
    public Rect Rect => new(0, 0, Size.X, Size.Y);

    /// <summary>The point that lies on the position of whoever shows the sprite: in pixels from the lower left corner.</summary>
    public Vector2 Pivot { get; }

    /// <summary>Pixels to one unit of the world.</summary>
    public float PixelsPerUnit { get; }

    /// <summary>The parts that keep their size when the sprite is stretched: left, bottom, right, top, in pixels.</summary>
    public Vector4 Border { get; }

    /// <summary>The area around the pivot, in units of the world.</summary>
    public Rect Area => new(-Pivot.X / PixelsPerUnit, -Pivot.Y / PixelsPerUnit, Size.X / PixelsPerUnit, Size.Y / PixelsPerUnit);

    /// <summary>Whether the pixels are there. Until then nothing is drawn.</summary>
    public bool IsReady => Picture.Page != null;

    /// <summary>
    /// Has the pixels made in the background, so that they are there when the player sees the sprite. Those of an enlarged one go again if
    /// nobody shows it: the usual ones stand in while they are made anew.
    /// </summary>
    public void Prepare()
    {
        Picture.IsKept = !Picture.IsEnlarged;
        if (Graphics.IsLive)
            PictureLoader.Ask(Picture);
    }

    /// <summary>Lets go of a sprite that nobody will show for a long time. It is made again when somebody does.</summary>
    public void LetGo()
    {
        Picture.IsKept = false;
        PictureLoader.Release(Picture);
    }

    /// <summary>
    /// Prepares the sprite for a component that wakes. One that is only loaded, and not shown yet, lets other pictures come first.
    /// </summary>
    internal void PrepareFor(Behaviour shown)
    {
        if (Graphics.IsLive && !Picture.IsAsked)
            PictureLoader.Expect(shown, this);
        else
            Prepare();
    }

    /// <summary>
    /// How opaque the picture is at a place, given as a fraction of its size from the lower left corner. None before it is ready.
    /// </summary>
    public float? ReadAlpha(Vector2 place)
    {
        if (Picture.Page is not { } page)
            return null;
        var source = Picture.Source;
        var covered = Picture.Covered;
        var at = place * Size;
        if (!covered.Contains(at))
            return 0;
        var x = source.X + (at.X - covered.X) / covered.Width * source.Z;
        var y = source.Y + (covered.YMax - at.Y) / covered.Height * source.W;
        return page.ReadAlpha(new(x, y));
    }

    internal Picture Picture { get; }

    /// <summary>Finds a sprite of the same picture with pixels enough to be shown so many times larger than it was drawn.</summary>
    internal Sprite Enlarged(float times)
    {
        if (times <= Picture.Detail * PictureLoader.TooCoarse || Picture.Origin == null)
            return this;
        _enlarged ??= WithDetail(MathF.Ceiling(times * 4) / 4);
        return _enlarged.Enlarged(times);
    }

    Sprite WithDetail(float detail) =>
        new(new() { Origin = Picture.Origin, Detail = detail }, Size, Pivot, PixelsPerUnit, Border) { Name = Name };

    /// <summary>Finds the same as <see cref="Enlarged"/>. While those pixels are being made, the finest stand in that are there.</summary>
    internal Sprite EnlargedIfReady(float times)
    {
        var wanted = Enlarged(times);
        if (wanted.IsReady || Graphics.WaitsForPictures)
            return wanted;
        PictureLoader.Ask(wanted.Picture);
        var finest = this;
        for (var sprite = _enlarged; sprite != null; sprite = sprite._enlarged)
            if (sprite.IsReady)
                finest = sprite;
        return finest;
    }

    /// <summary>Makes a sprite of the same picture on another pivot, given as a fraction of the size from the lower left corner.</summary>
    public Sprite WithPivot(Vector2 fraction) => new(Picture, Size, fraction * Size, PixelsPerUnit, Border) { Name = Name };
}
