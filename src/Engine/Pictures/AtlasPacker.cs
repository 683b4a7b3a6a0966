using System.Linq;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Lays pictures side by side on as few pages as they need, row by row. Those that were wanted last come first, and of these the tallest.
/// </summary>
static class AtlasPacker
{
    /// <summary>The side of a page for pictures that come in the middle of play: it goes to the graphics card within a frame.</summary>
    public const int UsualPage = 2048;

    /// <summary>The side of a page for all pictures at once, in a calm moment.</summary>
    public const int LargestPage = 4096;

    /// <summary>
    /// The largest side of a picture that shares a page. Larger ones would leave gaps among others, and take their memory twice while they
    /// are gathered; each has a page of its own and stays there.
    /// </summary>
    const int LargestNeighbour = UsualPage / 2;

    /// <summary>Room around each picture, filled with its edge, so that neighbours do not shine through when it is drawn small.</summary>
    const int Rim = 2;

    public readonly record struct Placement(Picture Picture, Vector4 Source, Rect Covered, PicturePart[] Parts);

    public readonly record struct Packed(SKImage Image, Vector2? White, Placement[] Placements);

    readonly record struct Spot(Picture Picture, Raster Raster, int X, int Y);

    readonly record struct Page(int Width, int Height, List<Spot> Spots, bool IsShared);

    /// <summary>
    /// Hands over each page as soon as it is painted, from any thread. Pages that are painted at the same time take no more memory than one
    /// of the largest: those that they replace are still there.
    /// </summary>
    public static void Pack(List<(Picture Picture, Raster Raster)> pictures, int largestPage, Action<Packed> done)
    {
        var pagesAtOnce = LargestPage * LargestPage / (largestPage * largestPage);
        var limit = new ParallelOptions { MaxDegreeOfParallelism = pagesAtOnce };
        Parallel.ForEach(LayOut(pictures, largestPage), limit, page => done(Paint(page)));
    }

    /// <summary>Whether a picture fills a page of its own on which no other would ever lie.</summary>
    public static bool IsAlone(Picture picture) => Math.Max(picture.Source.Z, picture.Source.W) > LargestNeighbour;

    static List<Page> LayOut(List<(Picture Picture, Raster Raster)> pictures, int largestPage)
    {
        var pages = new List<Page>();
        // Each key is read only once, for frames that are drawn meanwhile change when a picture was last wanted.
        pictures = [.. pictures.OrderByDescending(static p => (p.Picture.LastWanted, p.Raster.Height))];
        var spots = new List<Spot>();
        var width = WidthFor(pictures, largestPage);
        const int whiteSpot = 4 + 2 * Rim;
        var x = whiteSpot;
        var y = 0;
        var rowHeight = whiteSpot;
        foreach (var (picture, raster) in pictures)
        {
            if (Math.Max(raster.Width, raster.Height) > LargestNeighbour)
            {
                pages.Add(new(raster.Width, raster.Height, [new(picture, raster, 0, 0)], IsShared: false));
                continue;
            }
            var (w, h) = (raster.Width + 2 * Rim, raster.Height + 2 * Rim);
            if (x + w > width)
            {
                x = 0;
                y += rowHeight;
                rowHeight = 0;
            }
            if (y + h > largestPage)
            {
                pages.Add(new(width, y + rowHeight, spots, IsShared: true));
                spots = [];
                x = whiteSpot;
                y = 0;
                rowHeight = whiteSpot;
            }
            spots.Add(new(picture, raster, x + Rim, y + Rim));
            x += w;
            rowHeight = Math.Max(rowHeight, h);
        }
        if (spots.Count > 0)
            pages.Add(new(width, y + rowHeight, spots, IsShared: true));
        return pages;
    }

    static int WidthFor(List<(Picture, Raster Raster)> pictures, int largestPage)
    {
        var (area, widest) = (0L, 0);
        foreach (var (_, r) in pictures)
        {
            if (Math.Max(r.Width, r.Height) > LargestNeighbour)
                continue;
            area += (r.Width + 2 * Rim) * (r.Height + 2 * Rim);
            widest = Math.Max(widest, r.Width + 2 * Rim + 8);
        }
        var width = 64;
        while (width < largestPage && (width < widest || (long)width * width < area))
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
        var placements = new Placement[spots.Count];
        Parallel.For(0, spots.Count, i =>
        {
            var spot = spots[i];
            var corner = page + spot.Y * width + spot.X;
            spot.Raster.Unpack(corner, width);
            if (isShared)
                PaintRim(corner, spot.Raster.Width, spot.Raster.Height, width);
            var parts = PicturePart.Find(corner, spot.Raster.Width, spot.Raster.Height, width, new(spot.X, spot.Y));
            placements[i] = new(spot.Picture, new(spot.X, spot.Y, spot.Raster.Width, spot.Raster.Height), spot.Raster.Covered, parts);
        });
        bitmap.SetImmutable();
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
