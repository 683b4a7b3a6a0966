using System.IO;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace Services.Network;

/// <summary>
/// Locks the secrets of the player's account with a key that only this installation has, in a file that only its owner can
/// read. A text that somebody has changed does not open.
/// </summary>
static class CredentialCipher
{
    const string Mark = "v2.";   // no letter of the older form is a dot
    const int KeyLength = 32, NonceLength = 12, TagLength = 16;

    // The older form was locked with what stands here, the same in every installation. It is only read.
    const string OlderPassword = "tea-and-a-waffletea-and-a-waffle";
    static readonly byte[] _olderSalt = "table-by-door"u8.ToArray();

    static string KeyFile => Path.Combine(DataFolders.Player, "key");

    public static string EncryptString(string text)
    {
        var plain = Encoding.UTF8.GetBytes(text);
        var locked = new byte[NonceLength + TagLength + plain.Length];
        var nonce = locked.AsSpan(0, NonceLength);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(ReadKey() ?? MakeKey(), TagLength);
        cipher.Encrypt(nonce, plain, locked.AsSpan(NonceLength + TagLength), locked.AsSpan(NonceLength, TagLength));
        return Mark + Convert.ToBase64String(locked);
    }

    /// <exception cref="CryptographicException">The key is another one, or the text was changed.</exception>
    /// <exception cref="FormatException">The text was never locked.</exception>
    public static string DecryptString(string text)
    {
        if (!text.StartsWith(Mark, StringComparison.Ordinal))
            return DecryptOlder(text);
        var locked = Convert.FromBase64String(text[Mark.Length..]);
        if (locked.Length < NonceLength + TagLength)
            throw new FormatException("The text is too short.");
        var plain = new byte[locked.Length - NonceLength - TagLength];
        using var cipher = new AesGcm(ReadKey() ?? throw new CryptographicException("The key of this installation is missing."), TagLength);
        cipher.Decrypt(locked.AsSpan(0, NonceLength), locked.AsSpan(NonceLength + TagLength), locked.AsSpan(NonceLength, TagLength), plain);
        return Encoding.UTF8.GetString(plain);
    }

    static string DecryptOlder(string text)
    {
        var keys = Rfc2898DeriveBytes.Pbkdf2(OlderPassword, _olderSalt, 1000, HashAlgorithmName.SHA1, 48);
        using var cipher = Aes.Create();
        cipher.Key = keys[..32];
        // Some ways of passing it on turned plus signs into spaces.
        return Encoding.Unicode.GetString(cipher.DecryptCbc(Convert.FromBase64String(text.Replace(' ', '+')), keys.AsSpan(32)));
    }

    static byte[]? ReadKey() => File.Exists(KeyFile) && File.ReadAllBytes(KeyFile) is { Length: KeyLength } key ? key : null;

    static byte[] MakeKey()
    {
        var key = RandomNumberGenerator.GetBytes(KeyLength);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var arriving = KeyFile + ".new";
        File.Delete(arriving);   // one that is there would keep its own rights
        using (var file = new FileStream(arriving, options))
        {
            file.Write(key);
            file.Flush(flushToDisk: true);
        }
        File.Move(arriving, KeyFile, overwrite: true);
        return key;
    }
}
