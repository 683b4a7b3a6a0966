using System.IO;
using System.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Packing;

/// <summary>Draws the game's icon: one picture for the menu of Linux desktops, and a file with several sizes for Windows.</summary>
static class Icons
{
    const int MenuSize = 256;        // pixels
    const int LargestOfSmall = 32;   // pixels up to which the simpler drawing is used

    static readonly int[] _sizes = [16, 24, 32, 48, 64, 128, 256];

    /// <param name="art">The folder with the drawing "icon", and the simpler one "icon-small".</param>
    public static void Draw(string art, string folder)
    {
        Directory.CreateDirectory(folder);
        var pictures = Array.ConvertAll(_sizes, size =>
        {
            var drawing = size > LargestOfSmall ? "icon.svg" : "icon-small.svg";
            return (Size: size, Png: DrawOne(Path.Combine(art, drawing), size));
        });
        File.WriteAllBytes(Path.Combine(folder, "restaurant.png"), pictures.First(static p => p.Size == MenuSize).Png);
        using var file = new BinaryWriter(File.Create(Path.Combine(folder, "restaurant.ico")));
        WriteIco(file, pictures);
    }

    static byte[] DrawOne(string drawing, int size)
    {
        using var svg = new SKSvg();
        var picture = svg.Load(drawing) ?? throw new FormatException($"{drawing} cannot be drawn");
        using var surface = SKSurface.Create(new SKImageInfo(size, size));
        surface.Canvas.Scale(size / picture.CullRect.Width);
        surface.Canvas.DrawPicture(picture);
        using var image = surface.Snapshot();
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    /// <summary>Writes an icon file: first a list of the pictures, and then each picture as a whole PNG file.</summary>
    static void WriteIco(BinaryWriter file, (int Size, byte[] Png)[] pictures)
    {
        const int headLength = 6, entryLength = 16;
        const short isIcon = 1, planes = 1, bitsOfPixel = 32;
        file.Write((short)0);
        file.Write(isIcon);
        file.Write((short)pictures.Length);
        var start = headLength + entryLength * pictures.Length;
        foreach (var (size, png) in pictures)
        {
            file.Write((byte)size);   // 256 is written as 0
            file.Write((byte)size);
            file.Write((short)0);
            file.Write(planes);
            file.Write(bitsOfPixel);
            file.Write(png.Length);
            file.Write(start);
            start += png.Length;
        }
        foreach (var (_, png) in pictures)
            file.Write(png);
    }
}
