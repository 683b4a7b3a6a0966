using System.Buffers.Binary;
using System.IO;
using System.IO.Compression;
using System.Reflection;
using System.Text;

namespace Varnholt.Tools;

// Packs, compares and copies data.
public static partial class UnsortedExtensions
{
    /// <summary>
    /// The most bytes of an unpacked text. No text of the game comes near this; what claims to be longer is broken or hostile.
    /// </summary>
    public const int LongestUnzipped = 64 * 1024 * 1024;

    const int LengthBytes = sizeof(int);

    /// <summary>Packs data: four bytes with its length, then the data in gzip.</summary>
    public static byte[] Zip(byte[] bytes)
    {
        using var packed = new MemoryStream();
        Span<byte> length = stackalloc byte[LengthBytes];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        packed.Write(length);
        using (var gzip = new GZipStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            gzip.Write(bytes);
        return packed.ToArray();
    }

    /// <summary>Packs a text into letters and digits.</summary>
    public static string Zip(string text) => Convert.ToBase64String(Zip(Encoding.UTF8.GetBytes(text)));

    /// <exception cref="InvalidDataException">The data is broken, or not as long as it says.</exception>
    public static byte[] Unzip(byte[] packed)
    {
        int length = packed.Length < LengthBytes ? -1 : BinaryPrimitives.ReadInt32LittleEndian(packed);
        if (length is < 0 or > LongestUnzipped)
            throw new InvalidDataException("The packed data does not begin with its length");

        using var gzip = new GZipStream(new MemoryStream(packed, LengthBytes, packed.Length - LengthBytes), CompressionMode.Decompress);
        var bytes = new byte[length];
        if (gzip.ReadAtLeast(bytes, length, throwOnEndOfStream: false) < length || gzip.ReadByte() >= 0)
            throw new InvalidDataException("The packed data is not as long as it says");
        return bytes;
    }

    public static string Unzip(string packed) => Encoding.UTF8.GetString(Unzip(Convert.FromBase64String(packed)));

    /// <summary>Whether both lists hold equal elements in the same order, or both are missing.</summary>
    public static bool FastSequenceEqual<T>(IReadOnlyList<T>? a, IReadOnlyList<T>? b)
    {
        if (a == null || b == null)
            return a == b;
        if (a.Count != b.Count)
            return false;
        for (int i = 0; i < a.Count; i++)
        {
            if (!EqualityComparer<T>.Default.Equals(a[i], b[i]))
                return false;
        }
        return true;
    }

    /// <summary>Makes a new object of the same class with the same public members. What they refer to is shared.</summary>
    public static T MemberwiseClone<T>(T obj)
    {
        if (obj == null || obj.GetType().IsValueType)
            return obj;

        const BindingFlags members = BindingFlags.Instance | BindingFlags.Public;
        var type = obj.GetType();
        var copy = Activator.CreateInstance(type)!;
        foreach (var field in DynamicTypesManager.GetCachedFields(type, members))
            field.SetValue(copy, field.GetValue(obj));
        foreach (var property in DynamicTypesManager.GetCachedProperties(type, members))
        {
            if (property.CanRead && property.CanWrite && DynamicTypesManager.GetCachedPropertyIndexParamsCount(property) == 0)
                property.SetValue(copy, property.GetValue(obj));
        }
        return (T)copy;
    }
}
