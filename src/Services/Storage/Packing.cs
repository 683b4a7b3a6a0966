using System.Buffers.Binary;
using System.IO;
using System.IO.Compression;
using System.Text;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>
/// Packs texts with gzip, and unpacks them only when they are whole. The platform's own reader does not notice data that was cut short, and
/// then never looks at the checksum.
/// </summary>
static class Packing
{
    const int TrailerLength = 8;   // the checksum and the length of the text
    const int HeadLength = 10, FlagsAt = 3, TimeAt = 4;
    const byte RemarkFlag = 0x10;

    static readonly uint[] _table = MakeTable();

    public static byte[] Gzip(ReadOnlySpan<byte> text)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            gzip.Write(text);
        return packed.ToArray();
    }

    /// <summary>Unpacks a text. Zeros that follow the data do not matter.</summary>
    /// <exception cref="InvalidDataException">The data is damaged, or longer than any text of the game.</exception>
    public static string Gunzip(byte[] data, int length)
    {
        using var text = new MemoryStream();
        using (var gzip = new GZipStream(new MemoryStream(data, 0, length), CompressionMode.Decompress))
        {
            var buffer = new byte[32 * 1024];
            int read;
            while ((read = gzip.Read(buffer)) > 0)
            {
                text.Write(buffer, 0, read);
                if (text.Length > UnsortedExtensions.LongestUnzipped)
                    throw new InvalidDataException("The packed text is too long.");
            }
        }
        var plain = text.GetBuffer().AsSpan(0, (int)text.Length);
        Span<byte> trailer = stackalloc byte[TrailerLength];
        BitConverter.TryWriteBytes(trailer, Checksum(plain));
        BitConverter.TryWriteBytes(trailer[4..], plain.Length);
        if (!data.AsSpan(0, length).TrimEnd((byte)0).EndsWith(trailer.TrimEnd((byte)0)))
            throw new InvalidDataException("The packed text is cut short or damaged.");
        return Encoding.UTF8.GetString(plain);
    }

    /// <summary>Notes in the head of a packed text when it was written.</summary>
    public static void SetTime(byte[] packed, DateTime time) =>
        BinaryPrimitives.WriteUInt32LittleEndian(packed.AsSpan(TimeAt), (uint)new DateTimeOffset(time).ToUnixTimeSeconds());

    /// <summary>Null when the text does not say when it was written.</summary>
    public static DateTime? FindTime(byte[] packed) =>
        BinaryPrimitives.ReadUInt32LittleEndian(packed.AsSpan(TimeAt)) is > 0 and var seconds
            ? DateTimeOffset.FromUnixTimeSeconds(seconds).UtcDateTime
            : null;

    /// <summary>Puts a remark into the head of a packed text, where everybody passes over it who unpacks the text.</summary>
    public static byte[] WithRemark(byte[] packed, string remark)
    {
        byte[] marked = [.. packed.AsSpan(0, HeadLength), .. Encoding.ASCII.GetBytes(remark), 0, .. packed.AsSpan(HeadLength)];
        marked[FlagsAt] |= RemarkFlag;
        return marked;
    }

    public static bool HasRemark(byte[] packed, string remark) =>
        packed.Length > HeadLength
        && (packed[FlagsAt] & RemarkFlag) != 0
        && packed.AsSpan(HeadLength).StartsWith(Encoding.ASCII.GetBytes(remark + '\0'));

    static uint Checksum(ReadOnlySpan<byte> data)
    {
        var sum = uint.MaxValue;
        foreach (var value in data)
            sum = _table[(byte)(sum ^ value)] ^ sum >> 8;
        return ~sum;
    }

    static uint[] MakeTable()
    {
        var table = new uint[256];
        for (uint i = 0; i < table.Length; i++)
        {
            var sum = i;
            for (var bit = 0; bit < 8; bit++)
                sum = (sum & 1) != 0 ? sum >> 1 ^ 0xEDB88320 : sum >> 1;
            table[i] = sum;
        }
        return table;
    }
}
