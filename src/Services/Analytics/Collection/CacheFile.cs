using System.IO;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Engine;
using Newtonsoft.Json;

namespace Services.Analytics;

/// <summary>
/// Keeps the newest state of something small on the disk, locked, and written beside the frames. A disk that does not take it costs
/// one line in the log: the next change is written again.
/// </summary>
sealed class CacheFile(string name)
{
    static readonly JsonSerializerSettings _plain = new() { DateParseHandling = DateParseHandling.None };
    const double LongestFlush = 2;   // seconds

    readonly string _path = Path.Combine(DataFolders.Player, Constants.CacheDataFolder, name);
    readonly Lock _lock = new();
    Task _writing = Task.CompletedTask;
    object? _waiting;
    bool _isWriting, _hasFailed;

    /// <summary>Nothing when there is none, or none that can be read.</summary>
    public T? Read<T>() where T : class
    {
        try
        {
            return File.Exists(_path) ? JsonConvert.DeserializeObject<T>(Encoding.UTF8.GetString(InstallationCipher.Decrypt(File.ReadAllBytes(_path))), _plain) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or CryptographicException or FormatException or JsonException)
        {
            Warn("read", error);
            return null;
        }
    }

    /// <param name="state">Nobody may change it afterwards.</param>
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

    /// <summary>Before the game ends.</summary>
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
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or CryptographicException)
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

    /// <summary>No error: those become events, which would have to be written as well.</summary>
    void Warn(string deed, Exception error) => Log.Warning($"[TRK] {Constants.CacheDataFolder}/{name} cannot be {deed}: {error.Message}");
}
