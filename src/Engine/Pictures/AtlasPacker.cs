using SkiaSharp;

namespace Engine;

/// <summary>Lays pictures side by side on as few pages as they need, the tallest first, row by row.</summary>
static class AtlasPacker
{
    public const int LargestPage = 2048;

    /// <summary>Pictures with a longer side have a page of their own.</summary>
    const int LargestShared = 1024;

    /// <summary>Room around each picture, filled with its edge, so that neighbours do not shine through when it is drawn small.</summary>
    const int Rim = 2;

    public readonly record struct Placement(Picture Picture, Vector4 Source, Rect Covered);

    public readonly record struct Packed(SKImage Image, Vector2? White, List<Placement> Placements);

    readonly record struct Spot(Picture Picture, Raster Raster, int X, int Y);

    readonly record struct Page(int Width, int Height, List<Spot> Spots, bool IsShared);

    /// <summary>Hands over each page as soon as it is painted, from any thread.</summary>
    public static void Pack(List<(Picture Picture, Raster Raster)> pictures, Action<Packed> done) =>
        Parallel.ForEach(LayOut(pictures), page => done(Paint(page)));

    static List<Page> LayOut(List<(Picture Picture, Raster Raster)> pictures)
    {
        var pages = new List<Page>();
        pictures.Sort(static (a, b) => b.Raster.Height.CompareTo(a.Raster.Height));
        var spots = new List<Spot>();
        var width = WidthFor(pictures);
        const int whiteSpot = 4 + 2 * Rim;
        var (x, y, rowHeight) = (whiteSpot, 0, whiteSpot);
        foreach (var (picture, raster) in pictures)
        {
            if (Math.Max(raster.Width, raster.Height) > LargestShared)
            {
                pages.Add(new(raster.Width, raster.Height, [new(picture, raster, 0, 0)], IsShared: false));
                continue;
            }
            var (w, h) = (raster.Width + 2 * Rim, raster.Height + 2 * Rim);
            if (x + w > width)
                (x, y, rowHeight) = (0, y + rowHeight, 0);
            if (y + h > LargestPage)
            {
                pages.Add(new(width, y + rowHeight, spots, IsShared: true));
                spots = [];
                (x, y, rowHeight) = (whiteSpot, 0, whiteSpot);
            }
            spots.Add(new(picture, raster, x + Rim, y + Rim));
            x += w;
            rowHeight = Math.Max(rowHeight, h);
        }
        if (spots.Count > 0)
            pages.Add(new(width, y + rowHeight, spots, IsShared: true));
        return pages;
    }

    static int WidthFor(List<(Picture, Raster Raster)> pictures)
    {
        var (area, widest) = (0L, 0);
        foreach (var (_, r) in pictures)
        {
            if (Math.Max(r.Width, r.Height) > LargestShared)
                continue;
            area += (r.Width + 2 * Rim) * (r.Height + 2 * Rim);
            widest = Math.Max(widest, r.Width + 2 * Rim + 8);
        }
        var width = 64;
        while (width < LargestPage && (width < widest || (long)width * width < area))
            width *= 2;
        return width;
    }

    static unsafe Packed Paint(Page layout)
    {
        var (width, height, spots, isShared) = layout;
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var page = (uint*)bitmap.GetPixels();
        if (isShared)
            for (var row = 0; row < 4 + 2 * Rim; row++)
                new Span<uint>(page + row * width, 4 + 2 * Rim).Fill(uint.MaxValue);
        Parallel.ForEach(spots, spot =>
        {
            var corner = page + spot.Y * width + spot.X;
            spot.Raster.Unpack(corner, width);
            if (isShared)
                PaintRim(corner, spot.Raster.Width, spot.Raster.Height, width);
        });
        bitmap.SetImmutable();
        var placements = spots.ConvertAll(static s => new Placement(s.Picture, new(s.X, s.Y, s.Raster.Width, s.Raster.Height), s.Raster.Covered));
        return new(SKImage.FromBitmap(bitmap), isShared ? new Vector2(2 + Rim) : null, placements);
    }

    /// <summary>Repeats the outermost pixels of a picture around it.</summary>
    static unsafe void PaintRim(uint* corner, int width, int height, int rowLength)
    {
        for (var row = corner; row < corner + height * rowLength; row += rowLength)
        {
            new Span<uint>(row - Rim, Rim).Fill(row[0]);
            new Span<uint>(row + width, Rim).Fill(row[width - 1]);
        }
        var first = new ReadOnlySpan<uint>(corner - Rim, width + 2 * Rim);
        var last = new ReadOnlySpan<uint>(corner - Rim + (height - 1) * rowLength, width + 2 * Rim);
        for (var i = 1; i <= Rim; i++)
        {
            first.CopyTo(new(corner - Rim - i * rowLength, first.Length));
            last.CopyTo(new(corner - Rim + (height - 1 + i) * rowLength, last.Length));
        }
    }
}
