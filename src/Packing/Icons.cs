using System.IO;
using System.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Packing;

/// <summary>The game's own drawing as systems want it: one picture for the desktop's menu, and a file of several sizes for Windows.</summary>
static class Icons
{
    const int MenuSize = 256, LargestOfSmall = 32;   // pixels

    static readonly int[] _sizes = [16, 24, 32, 48, 64, 128, 256];

    /// <param name="art">The folder with the drawings "icon", and "icon-small" for what has few pixels.</param>
    public static void Draw(string art, string folder)
    {
        Directory.CreateDirectory(folder);
        var pictures = Array.ConvertAll(_sizes, size => (Size: size, Png: DrawOne(Path.Combine(art, size > LargestOfSmall ? "icon.svg" : "icon-small.svg"), size)));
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

    /// <summary>A list of the pictures, each as a whole PNG file behind it.</summary>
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
