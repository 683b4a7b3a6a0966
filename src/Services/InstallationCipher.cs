using System.IO;
using System.Security.Cryptography;
using System.Threading;
using Engine;

namespace Services;

/// <summary>
/// Locks data that must stay on this computer. The key is this installation's own, in a file that only its owner can read. Data that
/// somebody has changed cannot be opened.
/// </summary>
public static class InstallationCipher
{
    const int KeyLength = 32, NonceLength = 12, TagLength = 16;

    sealed record Known(string File, byte[] Key);

    static readonly Lock _lock = new();
    static volatile Known? _known;   // the key, once this run of the game has it

    static InstallationCipher() => GameLoop.OnReset(static () => _known = null);

    static string KeyFile => Path.Combine(DataFolders.Player, "key");

    /// <summary>Gets the key from the disk, so that later calls need not wait for that.</summary>
    public static Task PrepareAsync() => Task.Factory.StartNew(static () => TryPrepare(), TaskCreationOptions.LongRunning);

    public static byte[] Encrypt(ReadOnlySpan<byte> plain)
    {
        var locked = new byte[NonceLength + TagLength + plain.Length];
        var nonce = locked.AsSpan(0, NonceLength);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(GetOrMakeKey(), TagLength);
        cipher.Encrypt(nonce, plain, locked.AsSpan(NonceLength + TagLength), locked.AsSpan(NonceLength, TagLength));
        return locked;
    }

    /// <exception cref="CryptographicException">The data was locked with another key, or was changed.</exception>
    /// <exception cref="FormatException">The data was never locked.</exception>
    public static byte[] Decrypt(ReadOnlySpan<byte> locked)
    {
        if (locked.Length < NonceLength + TagLength)
            throw new FormatException("The data is too short.");
        var plain = new byte[locked.Length - NonceLength - TagLength];
        using var cipher = new AesGcm(ReadKey() ?? throw new CryptographicException("The key of this installation is missing."), TagLength);
        cipher.Decrypt(locked[..NonceLength], locked[(NonceLength + TagLength)..], locked.Slice(NonceLength, TagLength), plain);
        return plain;
    }

    static void TryPrepare()
    {
        try
        {
            GetOrMakeKey();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Whoever needs the key hears of it.
        }
    }

    static byte[] GetOrMakeKey()
    {
        if (ReadKey() is { } known)
            return known;
        lock (_lock)
        {
            if (ReadKey() is { } made)
                return made;
            var key = RandomNumberGenerator.GetBytes(KeyLength);
            SafeFile.WriteSecret(KeyFile, key);
            return key;
        }
    }

    static byte[]? ReadKey()
    {
        var file = KeyFile;
        if (_known is { } known && known.File == file)
            return known.Key;
        if (!File.Exists(file) || File.ReadAllBytes(file) is not { Length: KeyLength } key)
            return null;
        _known = new(file, key);
        return key;
    }
}
