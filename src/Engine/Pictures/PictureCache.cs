using System.Collections.Concurrent;
using System.IO;
using System.Linq;
using System.Threading;

namespace Engine;

/// <summary>
/// All rasterised pictures, found by a hash of everything that shapes them, and kept in one file between runs: opening
/// hundreds would take longer than reading them. A file cut short, damaged or from another version counts as absent.
/// </summary>
static class PictureCache
{
    /// <summary>The version of the file. Raise it when the same drawing would come out otherwise.</summary>
    const int Version = 3;

    /// <summary>The size of the file in bytes beyond which it forgets what this run has not used.</summary>
    const long MostBytes = 64 << 20;

    /// <summary>Bytes before the pixels of each picture.</summary>
    const int HeadLength = sizeof(ulong) + 7 * sizeof(int);

    static readonly ConcurrentDictionary<ulong, bool> _used = [];   // in this run
    static Lazy<Task<ConcurrentDictionary<ulong, Raster>>> _reading = MakeReading();
    static WeakReference<ConcurrentDictionary<ulong, Raster>>? _released;
    static int _drawn;          // how many pictures this run has drawn
    static int _saved, _kept;   // how many of them the file should have, and has

    static PictureCache() => GameLoop.OnReset(static () => (_released, _reading) = (null, MakeReading()));

    static ConcurrentDictionary<ulong, Raster> Rasters => _reading.Value.Result;

    /// <summary>Begins to read, so that the pixels are there when the first picture is wanted.</summary>
    public static void Open() => _ = _reading.Value;

    static Lazy<Task<ConcurrentDictionary<ulong, Raster>>> MakeReading() => new(static () => Task.Run(Read));

    /// <summary>Lets go of the pixels, for they lie on their pages now. They stay at hand until somebody needs the memory.</summary>
    public static void Release()
    {
        if (!_reading.IsValueCreated || _drawn != _kept)
            return;
        _released = new(Rasters);
        _reading = MakeReading();
    }

    public static Raster GetOrDraw(PictureOrigin origin, float scale)
    {
        var key = Fingerprint.Of($"{origin.Drawing.Hash} {origin.Group} {origin.Pass} {scale:R}");
        if (!Rasters.TryGetValue(key, out var raster))
        {
            raster = Rasters[key] = Raster.Draw(origin, scale);
            Interlocked.Increment(ref _drawn);
        }
        _used[key] = true;
        return raster;
    }

    static ConcurrentDictionary<ulong, Raster> Read()
    {
        if (_released?.TryGetTarget(out var released) == true)
            return released;
        var rasters = new ConcurrentDictionary<ulong, Raster>();
        try
        {
            if (!File.Exists(SpareFiles.Pictures))
                return rasters;
            var file = File.ReadAllBytes(SpareFiles.Pictures);
            var end = file.Length - sizeof(ulong);
            if (end < 0 || CheckSum(file.AsSpan(0, end)) != BitConverter.ToUInt64(file, end))
                return rasters;
            using var stream = new MemoryStream(file, 0, end);
            using var reader = new BinaryReader(stream);
            while (stream.Position < end)
            {
                var key = reader.ReadUInt64();
                var (width, height) = (reader.ReadInt32(), reader.ReadInt32());
                var covered = new Rect(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
                var length = reader.ReadInt32();
                rasters[key] = new(width, height, covered, new(file, (int)stream.Position, length));
                stream.Position += length;
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // As good as none.
        }
        return rasters;
    }

    /// <summary>Lets the file have what has been drawn since the last time.</summary>
    public static void Save()
    {
        var drawn = _drawn;
        if (Interlocked.Exchange(ref _saved, drawn) == drawn)
            return;
        var (path, rasters) = (SpareFiles.Pictures, Rasters);
        DiskWriter.Change(path, () => Write(path, rasters));
    }

    static void Write(string path, ConcurrentDictionary<ulong, Raster> all)
    {
        var drawn = _drawn;
        var rasters = all.ToArray();
        if (rasters.Sum(static r => (long)r.Value.Packed.Count) > MostBytes)
            rasters = [.. rasters.Where(static r => _used.ContainsKey(r.Key))];
        using var stream = new MemoryStream(rasters.Sum(static r => r.Value.Packed.Count + HeadLength) + sizeof(ulong));
        using var writer = new BinaryWriter(stream);
        foreach (var (key, raster) in rasters)
        {
            writer.Write(key);
            writer.Write(raster.Width);
            writer.Write(raster.Height);
            writer.Write(raster.Covered.X);
            writer.Write(raster.Covered.Y);
            writer.Write(raster.Covered.Width);
            writer.Write(raster.Covered.Height);
            writer.Write(raster.Packed.Count);
            writer.Write(raster.Packed);
        }
        writer.Write(CheckSum(stream.GetBuffer().AsSpan(0, (int)stream.Length)));
        if (SpareFiles.TryWrite(path, stream.GetBuffer().AsSpan(0, (int)stream.Length)))
            _kept = drawn;
    }

    static ulong CheckSum(ReadOnlySpan<byte> file) => Fingerprint.Of(file, Version);
}
