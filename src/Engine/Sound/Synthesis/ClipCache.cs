using System.Collections.Concurrent;
using System.IO;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Engine.Synthesis;

/// <summary>
/// Keeps sounds on disk between two runs. A file's name ends with a hash of the texts that the sound was made from and of
/// the program that made it, so an old one is never mistaken for a new one. Without a folder it keeps nothing.
/// </summary>
sealed class ClipCache(SoundLibrary library, string? folder)
{
    readonly ConcurrentDictionary<string, string> _hashes = [];

    public bool Has(SoundName name) => PathOf(name) is { } path && File.Exists(path);

    public Clip? Read(SoundName name)
    {
        if (PathOf(name) is not { } path || !File.Exists(path))
            return null;
        try
        {
            using var file = File.OpenRead(path);
            if (file.Length == 0)
                return null;   // the computer went off before it was written
            var samples = new short[file.Length / sizeof(short)];
            file.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
            return new Clip(samples, library.Loops(name.Name));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Write(SoundName name, Clip clip)
    {
        if (PathOf(name) is not { } path)
            return;
        try
        {
            Directory.CreateDirectory(folder!);
            foreach (string old in Directory.GetFiles(folder!, FilePrefix(name) + "*"))
                File.Delete(old);
            string part = $"{path}.{Environment.ProcessId}";
            using (var file = File.Create(part))
                file.Write(MemoryMarshal.AsBytes(clip.Samples.AsSpan()));
            File.Move(part, path, true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Message($"The sound \"{name.Name}\" is not kept: {exception.Message}");
        }
    }

    string? PathOf(SoundName name) => folder == null ? null : Path.Combine(folder, FilePrefix(name) + HashOf(name.Name));

    string HashOf(string name) => _hashes.GetOrAdd(library.FileOf(name), file =>
    {
        string origin = library.TextOf("instruments") + library.TextOf(file) + typeof(ClipCache).Module.ModuleVersionId;
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(origin)))[..24];
    });

    static string FilePrefix(SoundName name) => $"{name.Name}_{name.Key}_{name.Take}_";
}
