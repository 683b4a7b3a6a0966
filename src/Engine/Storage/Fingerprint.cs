using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Tells contents apart, and sound files from damaged ones. It guards against chance, not against forgery. The system's
/// own hashes need some 30 ms before the first answer, in the middle of the start.
/// </summary>
static class Fingerprint
{
    const ulong Prime = 0x9E3779B185EBCA87;

    // Megabytes go through here at the start, long before the compiler would find out that they do.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static ulong Of(ReadOnlySpan<byte> data, ulong seed = 0)
    {
        var hash = (seed ^ (ulong)data.Length) * Prime;
        var words = MemoryMarshal.Cast<byte, ulong>(data);
        foreach (var word in words)
            hash = BitOperations.RotateLeft((hash ^ word) * Prime, 29);
        foreach (var rest in data[(words.Length * sizeof(ulong))..])
            hash = BitOperations.RotateLeft((hash ^ rest) * Prime, 29);
        hash = (hash ^ hash >> 32) * Prime;
        return hash ^ hash >> 29;
    }

    public static ulong Of(string text) => Of(MemoryMarshal.AsBytes(text.AsSpan()));
}
