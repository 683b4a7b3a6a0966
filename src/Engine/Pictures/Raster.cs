using System.IO;
using System.IO.Compression;
using System.Runtime.InteropServices;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>
/// The pixels of one picture without its empty rim: red, green, blue, alpha, premultiplied, from the top left. They stay
/// packed until they are painted onto their page.
/// </summary>
sealed record Raster(int Width, int Height, Rect Covered, ArraySegment<byte> Packed)
{
    public static Raster Draw(PictureOrigin origin, float scale)
    {
        var frame = origin.Drawing.FrameOf(origin.Group);
        var size = frame.Size;
        var (width, height) = ((int)MathF.Ceiling(size.X * scale), (int)MathF.Ceiling(size.Y * scale));
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul))
            ?? throw new InvalidOperationException($"there is no room for {width} x {height} pixels");
        surface.Canvas.Scale(width / size.X, height / size.Y);
        foreach (var text in origin.Drawing.Extract(origin.Group, origin.Pass))
        {
            using var svg = new SKSvg();
            var picture = svg.FromSvg(text) ?? throw new FormatException("it cannot be drawn");
            surface.Canvas.Save();
            // A drawing may state a size besides its view box; only the box counts here.
            var stated = picture.CullRect;
            if (stated.Width > 0 && stated.Height > 0)
                surface.Canvas.Scale(size.X / stated.Width, size.Y / stated.Height);
            surface.Canvas.DrawPicture(picture);
            surface.Canvas.Restore();
        }
        surface.Canvas.Flush();
        using var pixels = surface.PeekPixels();
        var raster = Trim(pixels.GetPixelSpan<uint>(), width, height, size);
        var covered = raster.Covered;
        return raster with { Covered = covered with { X = covered.X + frame.X, Y = covered.Y + frame.Y } };
    }

    /// <summary>Writes the pixels row by row into a larger picture.</summary>
    public unsafe void Unpack(uint* to, int rowLength)
    {
        using var packed = new MemoryStream(Packed.Array!, Packed.Offset, Packed.Count);
        using var pixels = new DeflateStream(packed, CompressionMode.Decompress);
        for (var row = 0; row < Height; row++)
            pixels.ReadExactly(new Span<byte>(to + (long)row * rowLength, Width * sizeof(uint)));
    }

    static Raster Trim(ReadOnlySpan<uint> pixels, int width, int height, Vector2 size)
    {
        var (top, bottom) = (0, height - 1);
        while (top < height && IsEmpty(pixels.Slice(top * width, width)))
            top++;
        if (top == height)
            return new(1, 1, new(0, 0, 1, 1), Pack([0], 1, 0, 0, 1, 1));
        while (IsEmpty(pixels.Slice(bottom * width, width)))
            bottom--;
        var (left, right) = (width, 0);
        for (var y = top; y <= bottom; y++)
        {
            var row = pixels.Slice(y * width, width);
            var first = row.IndexOfAnyExcept(0u);
            if (first >= 0)
                left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u));
        }
        // One empty pixel around it keeps the edge smooth when it is turned.
        left = Math.Max(left - 1, 0);
        top = Math.Max(top - 1, 0);
        right = Math.Min(right + 1, width - 1);
        bottom = Math.Min(bottom + 1, height - 1);
        var (w, h) = (right - left + 1, bottom - top + 1);
        var perPixel = new Vector2(size.X / width, size.Y / height);
        var covered = new Rect(left * perPixel.X, (height - 1 - bottom) * perPixel.Y, w * perPixel.X, h * perPixel.Y);
        return new(w, h, covered, Pack(pixels, width, left, top, w, h));
    }

    static bool IsEmpty(ReadOnlySpan<uint> row) => !row.ContainsAnyExcept(0u);

    static ArraySegment<byte> Pack(ReadOnlySpan<uint> pixels, int rowLength, int left, int top, int width, int height)
    {
        var packed = new MemoryStream();
        using (var stream = new DeflateStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            for (var y = top; y < top + height; y++)
                stream.Write(MemoryMarshal.AsBytes(pixels.Slice(y * rowLength + left, width)));
        return packed.ToArray();
    }
}
