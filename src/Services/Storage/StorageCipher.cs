using System.Security.Cryptography;
using System.Text;
using Org.BouncyCastle.Crypto;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Modes;
using Org.BouncyCastle.Crypto.Paddings;
using Org.BouncyCastle.Crypto.Parameters;

namespace Services.Storage;

/// <summary>
/// Locks data with a password. The result begins with its salt and its initialisation vector, so the same data looks different each time.
/// The cipher keeps curious eyes out, but does not prove that nobody has changed the data.
/// </summary>
/// <remarks>The cipher is Rijndael with blocks of 256 bits. The AES of the platform has blocks of 128 bits.</remarks>
public static class StorageCipher
{
    const int BlockBits = 256;
    const int Part = 32;   // bytes of the salt, the vector, the key and a block

    public static byte[] Encrypt(byte[] plain, string password, int iterations)
    {
        var head = RandomNumberGenerator.GetBytes(2 * Part);
        var cipher = Start(forEncryption: true, head, password, iterations);
        var locked = new byte[head.Length + cipher.GetOutputSize(plain.Length)];
        head.CopyTo(locked, 0);
        var done = cipher.ProcessBytes(plain, 0, plain.Length, locked, head.Length);
        cipher.DoFinal(locked, head.Length + done);
        return locked;
    }

    /// <returns>The plain bytes are the first ones of the buffer.</returns>
    /// <exception cref="CryptoException">The password is wrong, or the data is damaged.</exception>
    public static (int Count, byte[] Buffer) Decrypt(byte[] data, string password, int iterations)
    {
        if (data.Length < 2 * Part)
            throw new DataLengthException("The data is too short to be encrypted.");
        var cipher = Start(forEncryption: false, data, password, iterations);
        var length = data.Length - 2 * Part;
        var buffer = new byte[cipher.GetOutputSize(length)];
        var done = cipher.ProcessBytes(data, 2 * Part, length, buffer, 0);
        return (done + cipher.DoFinal(buffer, done), buffer);
    }

    public static byte[] EncryptText(string text, string password, int iterations) =>
        Encrypt(Encoding.UTF8.GetBytes(text), password, iterations);

    public static string DecryptText(byte[] data, string password, int iterations)
    {
        var (count, buffer) = Decrypt(data, password, iterations);
        return Encoding.UTF8.GetString(buffer, 0, count);
    }

    public static string DecryptBase64Text(string text, string password, int iterations) =>
        DecryptText(Convert.FromBase64String(text), password, iterations);

    static PaddedBufferedBlockCipher Start(bool forEncryption, byte[] head, string password, int iterations)
    {
        var salt = head.AsSpan(0, Part);
        var key = Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), salt, iterations, HashAlgorithmName.SHA1, Part);
        var cipher = new PaddedBufferedBlockCipher(new CbcBlockCipher(new RijndaelEngine(BlockBits)), new Pkcs7Padding());
        cipher.Init(forEncryption, new ParametersWithIV(new KeyParameter(key), head, Part, Part));
        return cipher;
    }
}
