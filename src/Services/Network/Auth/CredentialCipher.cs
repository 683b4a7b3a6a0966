using System.Security.Cryptography;
using System.Text;

namespace Services.Network;

/// <summary>Locks the secrets of the player's account with the <see cref="InstallationCipher"/>, as texts for the preferences.</summary>
static class CredentialCipher
{
    const string Mark = "v2.";   // begins texts of the present form; texts of the older form have no dots

    // Texts of the older form were locked with this password, the same in every installation. They are only read.
    const string OlderPassword = "tea-and-a-waffletea-and-a-waffle";
    static readonly byte[] _olderSalt = "table-by-door"u8.ToArray();

    public static string EncryptString(string text) =>
        Mark + Convert.ToBase64String(InstallationCipher.Encrypt(Encoding.UTF8.GetBytes(text)));

    /// <inheritdoc cref="InstallationCipher.Decrypt"/>
    public static string DecryptString(string text)
    {
        if (!text.StartsWith(Mark, StringComparison.Ordinal))
            return DecryptOlder(text);
        var locked = Convert.FromBase64String(text[Mark.Length..]);
        return Encoding.UTF8.GetString(InstallationCipher.Decrypt(locked));
    }

    static string DecryptOlder(string text)
    {
        var keys = Rfc2898DeriveBytes.Pbkdf2(OlderPassword, _olderSalt, 1000, HashAlgorithmName.SHA1, 48);
        using var cipher = Aes.Create();
        cipher.Key = keys[..32];
        // Some ways of passing it on turned plus signs into spaces.
        return Encoding.Unicode.GetString(cipher.DecryptCbc(Convert.FromBase64String(text.Replace(' ', '+')), keys.AsSpan(32)));
    }
}
