using System.IO;
using System.Security.Cryptography;
using System.Text;
using Engine;
using Newtonsoft.Json;

namespace Services.Analytics;

/// <summary>Keeps the newest state of something small in a locked file.</summary>
sealed class CacheFile(string name)
{
    static readonly JsonSerializerSettings _plain = new() { DateParseHandling = DateParseHandling.None };

    readonly string _path = Path.Combine(DataFolders.Player, Constants.CacheDataFolder, name);

    /// <summary>Reads what the last run of the game has left. Null when there is nothing, or nothing that can be read.</summary>
    public T? Read<T>() where T : class
    {
        if (!File.Exists(_path))
            return null;
        try
        {
            var text = Encoding.UTF8.GetString(InstallationCipher.Decrypt(File.ReadAllBytes(_path)));
            return JsonConvert.DeserializeObject<T>(text, _plain);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or CryptographicException
            or FormatException or JsonException)
        {
            // No error: errors become events, which would have to be kept here as well.
            Log.Warning($"[TRK] {Constants.CacheDataFolder}/{name} cannot be read: {error.Message}");
            return null;
        }
    }

    /// <param name="state">The caller must not change it any more.</param>
    public void Write(object state) => DiskWriter.Change(_path, () =>
    {
        if (Directory.Exists(DataFolders.Player))   // else its disk has gone
            Directory.CreateDirectory(Path.GetDirectoryName(_path)!);
        SafeFile.Write(_path, InstallationCipher.Encrypt(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(state))));
    });

    public void Delete() => DiskWriter.Delete(_path);
}
