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
sealed class ClipCache
{
    readonly SoundLibrary _library;
    readonly string? _folder;
    readonly ConcurrentDictionary<string, string> _hashes = [];
    readonly ConcurrentDictionary<string, bool> _kept = [];   // paths of sounds, so that nobody has to ask the disk

    public ClipCache(SoundLibrary library, string? folder)
    {
        (_library, _folder) = (library, folder);
        if (!Directory.Exists(folder))
            return;
        foreach (var file in Directory.EnumerateFiles(folder))
            _kept[file] = true;
    }

    public bool Has(SoundName name) => PathOf(name) is { } path && _kept.ContainsKey(path);

    public Clip? Read(SoundName name)
    {
        if (PathOf(name) is not { } path || !_kept.ContainsKey(path))
            return null;
        try
        {
            using var file = File.OpenRead(path);
            if (file.Length == 0)
                return null;   // the computer went off before it was written
            var samples = new short[file.Length / sizeof(short)];
            file.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
            return new Clip(samples, _library.Loops(name.Name));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <returns>Ends when the disk has taken the sound, or refused it.</returns>
    public Task Write(SoundName name, Clip clip)
    {
        if (PathOf(name) is not { } path)
            return Task.CompletedTask;
        return DiskWriter.Change(path, () =>
        {
            foreach (var old in Directory.Exists(_folder) ? Directory.GetFiles(_folder, FilePrefix(name) + "*") : [])
                File.Delete(old);
            if (SpareFiles.TryWrite(path, MemoryMarshal.AsBytes(clip.Samples.AsSpan())))
                _kept[path] = true;
        });
    }

    string? PathOf(SoundName name) => _folder == null ? null : Path.Combine(_folder, FilePrefix(name) + HashOf(name.Name));

    string HashOf(string name) => _hashes.GetOrAdd(_library.FileOf(name), file =>
    {
        string origin = _library.TextOf("instruments") + _library.TextOf(file) + typeof(ClipCache).Module.ModuleVersionId;
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(origin)))[..24];
    });

    static string FilePrefix(SoundName name) => $"{name.Name}_{name.Key}_{name.Take}_";
}
