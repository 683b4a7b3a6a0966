namespace Engine;

/// <summary>Where the pixels of a sprite lie. They move when the picture is rasterised anew at another scale.</summary>
sealed class Picture
{
    /// <summary>The drawing from which the picture is made; none for pictures made by code.</summary>
    public PictureOrigin? Origin { get; init; }

    /// <summary>How many times as many pixels it has as its drawing has units.</summary>
    public float Detail { get; init; } = 1;

    /// <summary>True for further pixels of a picture that somewhere is shown larger than it was drawn.</summary>
    public bool IsEnlarged => Detail > 1;

    /// <summary>The page on which the picture lies; none while its pixels are being made.</summary>
    public AtlasPage? Page { get; private set; }

    /// <summary>The place on the page: x, y, width, height, from the top left.</summary>
    public Vector4 Source { get; private set; }

    /// <summary>The part of the sprite that has pixels, in the sprite's own pixels. The rest is empty.</summary>
    public Rect Covered { get; private set; }

    /// <summary>The parts of a large picture that have pixels. Empty when it is drawn whole.</summary>
    public PicturePart[] Parts { get; private set; } = [];

    /// <summary>Whether somebody waits for the pixels.</summary>
    public bool IsAsked { get; set; }

    /// <summary>The <see cref="PictureLoader.Season"/> in which it was last drawn or asked for.</summary>
    public int LastWanted { get; set; }

    /// <summary>Whether the picture is never forgotten, because it has to be there the moment somebody shows it.</summary>
    public bool IsKept { get; set; }

    /// <summary>Whether the pixels are made. They may not lie on a page yet.</summary>
    public bool IsDrawn { get; set; }

    public void Place(AtlasPage page, Vector4 source, Rect covered, PicturePart[]? parts = null)
    {
        page.Users++;
        Leave();
        Page = page;
        Source = source;
        Covered = covered;
        Parts = parts ?? [];
    }

    public void Leave()
    {
        if (Page is { } page && --page.Users == 0)
            PictureLoader.Retire(page);
        Page = null;
    }
}

/// <summary>What a picture shows: a drawing, or one of its groups, or one pass over that group.</summary>
sealed record PictureOrigin(SvgDrawing Drawing, string Group, PicturePass Pass)
{
    public override string ToString() => Drawing.Name + (Group == "" ? "" : "#" + Group) + Pass switch
    {
        PicturePass.Ink => ":ink",
        PicturePass.Fill => ":fill",
        _ => "",
    };
}

enum PicturePass
{
    /// <summary>The group as drawn: the ink under the colour.</summary>
    Whole,

    /// <summary>Only the layer that makes the outline.</summary>
    Ink,

    /// <summary>Only the colour.</summary>
    Fill,
}
