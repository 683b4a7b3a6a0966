using System.IO;
using Engine.Synthesis;

namespace Engine.Tests;

/// <summary>Writes a sound so that any player can open it.</summary>
static class WaveFile
{
    public static void Write(string path, Clip clip)
    {
        using var writer = new BinaryWriter(File.Create(path));
        int bytes = clip.Samples.Length * 2;
        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)2);
        writer.Write(Acoustics.Rate);
        writer.Write(Acoustics.Rate * 4);
        writer.Write((short)4);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        foreach (short sample in clip.Samples)
            writer.Write(sample);
    }
}
