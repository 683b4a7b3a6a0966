using System.IO;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Engine;
using Newtonsoft.Json;

namespace Services.Analytics;

/// <summary>
/// Keeps the newest state of something small in a locked file, which is written in the background. A disk that refuses costs one line in
/// the log, and the next change is written again.
/// </summary>
sealed class CacheFile(string name)
{
    const double LongestFlush = 2;   // seconds
    static readonly JsonSerializerSettings _plain = new() { DateParseHandling = DateParseHandling.None };

    readonly string _path = Path.Combine(DataFolders.Player, Constants.CacheDataFolder, name);
    readonly Lock _lock = new();
    Task _writing = Task.CompletedTask;
    object? _waiting;
    bool _isWriting, _hasFailed;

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
        catch (Exception error) when (IsFaultOfFile(error) || error is FormatException or JsonException)
        {
            Warn("read", error);
            return null;
        }
    }

    /// <param name="state">The caller must not change it any more.</param>
    public void Write(object state)
    {
        lock (_lock)
        {
            _waiting = state;
            if (_isWriting)
                return;
            _isWriting = true;
            _writing = Task.Run(WriteWaiting);
        }
    }

    /// <summary>Waits until everything is on the disk, before the game ends.</summary>
    public void Flush() => _writing.Wait(Wait.Patience(LongestFlush));

    public void Delete()
    {
        lock (_lock)
            _waiting = null;
        Flush();
        try
        {
            File.Delete(_path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Warn("deleted", error);
        }
    }

    void WriteWaiting()
    {
        while (TakeWaiting() is { } state)
        {
            try
            {
                SafeFile.Write(_path, InstallationCipher.Encrypt(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(state))));
                _hasFailed = false;
            }
            catch (Exception error) when (IsFaultOfFile(error))
            {
                if (!_hasFailed)
                    Warn("written", error);
                _hasFailed = true;
            }
        }
    }

    object? TakeWaiting()
    {
        lock (_lock)
        {
            var state = _waiting;
            _waiting = null;
            _isWriting = state != null;
            return state;
        }
    }

    static bool IsFaultOfFile(Exception error) => error is IOException or UnauthorizedAccessException or CryptographicException;

    /// <summary>Warns, but logs no error: errors become events, which would have to be written as well.</summary>
    void Warn(string deed, Exception error) => Log.Warning($"[TRK] {Constants.CacheDataFolder}/{name} cannot be {deed}: {error.Message}");
}
