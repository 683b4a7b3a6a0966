using System.IO;
using System.Security.Cryptography;
using Engine;

namespace Services;

/// <summary>
/// Locks data that must stay on this computer. The key is this installation's own, in a file that only its owner can read. Data that
/// somebody has changed cannot be opened.
/// </summary>
public static class InstallationCipher
{
    const int KeyLength = 32, NonceLength = 12, TagLength = 16;

    static string KeyFile => Path.Combine(DataFolders.Player, "key");

    public static byte[] Encrypt(ReadOnlySpan<byte> plain)
    {
        var locked = new byte[NonceLength + TagLength + plain.Length];
        var nonce = locked.AsSpan(0, NonceLength);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(ReadKey() ?? MakeKey(), TagLength);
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

    static byte[]? ReadKey() => File.Exists(KeyFile) && File.ReadAllBytes(KeyFile) is { Length: KeyLength } key ? key : null;

    static byte[] MakeKey()
    {
        var key = RandomNumberGenerator.GetBytes(KeyLength);
        SafeFile.WriteSecret(KeyFile, key);
        return key;
    }
}
