namespace Engine;

/// <summary>A picture that a part of a figure can show: its outline and its colour, and where they lie in the drawing.</summary>
/// <param name="Ink">The outline, drawn before the colour of the whole limb.</param>
/// <param name="Area">The place in the drawing's units with y downwards; a negative height keeps the picture upright.</param>
public sealed record FigureAttachment(Sprite? Ink, Sprite? Fill, Rect Area)
{
    /// <summary>The point that a sprite set by code hangs on.</summary>
    public Vector2 Anchor { get; init; }

    /// <summary>Units of the drawing to a unit of the world.</summary>
    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>Any sprite at the place of this picture, on the sprite's own pivot.</summary>
    public FigureAttachment With(Sprite sprite)
    {
        var scale = PixelsPerUnit / sprite.PixelsPerUnit;
        var corner = Anchor + new Vector2(-sprite.Pivot.X, sprite.Pivot.Y) * scale;
        return this with { Ink = null, Fill = sprite, Area = new(corner.X, corner.Y, sprite.Size.X * scale, -sprite.Size.Y * scale) };
    }
}

/// <summary>
/// A set of pictures for the parts of a figure, by part and name. Skins can be joined while the game runs;
/// what a skin does not have comes from the figure's own.
/// </summary>
public sealed class FigureSkin(string name)
{
    readonly Dictionary<(int Slot, string Name), FigureAttachment> _attachments = [];
    Action<FigureSkin>? _fill;
    int _version;
    (int Version, int Changes) _ready = (-1, 0);

    /// <param name="fill">Finds the pictures when the skin is first worn: most of a wardrobe never is.</param>
    internal FigureSkin(string name, string picture, Action<FigureSkin> fill) : this(name) => (Picture, _fill) = (picture, fill);

    public string Name { get; } = name;

    /// <summary>The path of the picture that shows the skin by itself, as in a shop. Empty when it has none.</summary>
    public string Picture { get; } = "";

    Dictionary<(int Slot, string Name), FigureAttachment> Attachments
    {
        get
        {
            Prepare();
            return _attachments;
        }
    }

    /// <summary>A number that grows with every change.</summary>
    internal int Version
    {
        get
        {
            Prepare();
            return _version;
        }
    }

    internal void Prepare()
    {
        if (_fill is not { } fill)
            return;
        _fill = null;
        fill(this);
    }

    /// <summary>Whether all its pictures are there. Those that are not are asked for, together.</summary>
    public bool IsReady
    {
        get
        {
            if (_ready == (Version, PictureLoader.Changes))
                return true;
            var ready = true;
            foreach (var (_, attachment) in _attachments)
                ready &= Ask(attachment.Ink) & Ask(attachment.Fill);
            if (!ready && Graphics.WaitsForPictures)
            {
                PictureLoader.Finish();
                ready = true;
            }
            if (ready)
                _ready = (_version, PictureLoader.Changes);
            return ready;
        }
    }

    /// <summary>Lets go of the skin's pictures, except for those that somebody else shows.</summary>
    internal void LetGo()
    {
        foreach (var (_, attachment) in _attachments)
        {
            if (attachment.Ink is { } ink)
                PictureLoader.ReleaseUnlessShown(ink.Picture);
            if (attachment.Fill is { } fill)
                PictureLoader.ReleaseUnlessShown(fill.Picture);
        }
    }

    /// <summary>Has a part's pixels made, and tells whether they are there.</summary>
    internal static bool Ask(Sprite? sprite)
    {
        if (sprite == null)
            return true;
        PictureLoader.Ask(sprite.Picture);
        return sprite.IsReady;
    }

    internal IEnumerable<string> NamesOf(int slot)
    {
        foreach (var (key, _) in Attachments)
            if (key.Slot == slot)
                yield return key.Name;
    }

    public FigureAttachment? Get(int slot, string name) => Attachments.GetValueOrDefault((slot, name));

    public void Set(int slot, string name, FigureAttachment attachment)
    {
        Attachments[(slot, name)] = attachment;
        _version++;
    }

    public void Remove(int slot, string name)
    {
        if (Attachments.Remove((slot, name)))
            _version++;
    }

    /// <summary>Takes over all that another skin has; where both have something, the other one wins.</summary>
    public void Add(FigureSkin other)
    {
        foreach (var (key, attachment) in other.Attachments)
            Attachments[key] = attachment;
        _version++;
    }

    public void Clear()
    {
        Attachments.Clear();
        _version++;
    }
}
