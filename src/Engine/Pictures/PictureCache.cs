using System.IO;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>
/// Rasterised pictures on disk, found by a hash of everything that shapes them. What is cut short, damaged or
/// from another version counts as absent.
/// </summary>
static class PictureCache
{
    /// <summary>Raise it when the same drawing would come out otherwise.</summary>
    const int Version = 2;

    const int MostPixels = 16384 * 16384;

    static bool _hasFailed;

    static string Folder => Path.Combine(DataFolders.Cache, "pictures");

    public static Raster GetOrDraw(PictureOrigin origin, float scale)
    {
        var file = Path.Combine(Folder, KeyOf(origin, scale));
        if (Read(file) is { } kept) return kept;
        var drawn = Raster.Draw(origin, scale);
        Write(file, drawn);
        return drawn;
    }

    static string KeyOf(PictureOrigin origin, float scale) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Version} {scale:R} {origin.Group} {origin.Pass} {origin.Drawing.Text}")).AsSpan(0, 16));

    static Raster? Read(string file)
    {
        try
        {
            if (!File.Exists(file)) return null;
            using var stream = new MemoryStream(File.ReadAllBytes(file));
            using var reader = new BinaryReader(stream);
            if (reader.ReadInt32() != Version) return null;
            var (width, height) = (reader.ReadInt32(), reader.ReadInt32());
            if (width <= 0 || height <= 0 || (long)width * height > MostPixels) return null;
            var covered = new Rect(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
            var pixels = GC.AllocateUninitializedArray<byte>(width * height * 4);
            using var packed = new DeflateStream(stream, CompressionMode.Decompress);
            packed.ReadExactly(pixels);
            return new(width, height, pixels, covered);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static void Write(string file, Raster raster)
    {
        try
        {
            Directory.CreateDirectory(Folder);
            var temporary = $"{file}.{Environment.ProcessId}";
            using (var stream = File.Create(temporary))
            {
                using (var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true))
                {
                    writer.Write(Version);
                    writer.Write(raster.Width);
                    writer.Write(raster.Height);
                    writer.Write(raster.Covered.X);
                    writer.Write(raster.Covered.Y);
                    writer.Write(raster.Covered.Width);
                    writer.Write(raster.Covered.Height);
                }
                using var packed = new DeflateStream(stream, CompressionLevel.Fastest);
                packed.Write(raster.Pixels);
            }
            File.Move(temporary, file, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!_hasFailed) Log.Warning($"Pictures cannot be kept in {Folder} ({e.Message}). They are drawn anew at each start.");
            _hasFailed = true;
        }
    }

    /// <summary>Drops what has not been made or used for two months.</summary>
    public static void DropOld()
    {
        try
        {
            if (!Directory.Exists(Folder)) return;
            foreach (var file in new DirectoryInfo(Folder).EnumerateFiles())
                if (file.LastAccessTimeUtc < DateTime.UtcNow.AddDays(-60) && file.LastWriteTimeUtc < DateTime.UtcNow.AddDays(-60)) file.Delete();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Old pictures in {Folder} could not be dropped: {e.Message}");
        }
    }
}
