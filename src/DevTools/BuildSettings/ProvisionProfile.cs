using System.IO;
using System.Text;
using System.Text.RegularExpressions;
using Engine;

namespace Varnholt.CI.Settings;

/// <summary>What the maker of a device allows the game to do there, as read from his file.</summary>
[Authored]
public sealed class ProvisionProfile
{
    const int LeastData = 100;   // bytes; a file with less is none
    const int LeastUuid = 10;

    [Authored] readonly string? _uuid = "", _appId = "", _profileName = "", _expirationDate = "";
    [Authored] readonly byte[] _data = [];

    public ProvisionProfile() { }

    public ProvisionProfile(string? uuid, string? appId, string? profileName, string? expirationDate, byte[] data)
    {
        _uuid = uuid;
        _appId = appId;
        _profileName = profileName;
        _expirationDate = expirationDate;
        _data = data;
    }

    public string? UUID => _uuid;
    public string? AppId => _appId;
    public string? ProfileName => _profileName;
    public string? ExpirationDate => _expirationDate;
    public byte[] Data => _data;

    public bool IsValid => Data.Length > LeastData && UUID?.Length > LeastUuid && !string.IsNullOrEmpty(AppId);

    /// <summary>Whether the profile was never read, but has enough data to be read.</summary>
    internal bool CanBeParsed => !IsValid && Data.Length >= LeastData;
}

/// <summary>Finds what matters in the file of a profile, most of which is a signature.</summary>
public static class ProvisionProfileUtils
{
    public const string UuidPattern = "<key>UUID</key>\n[ \t]+<string>(.*)</string>";
    public const string NamePattern = "<key>Name</key>\n[ \t]+<string>(.*)</string>";
    public const string ExpirationPattern = "<key>ExpirationDate</key>\n[ \t]+<date>(.*)</date>";

    /// <summary>Finds the id of the program, without the id of the account that stands before it.</summary>
    public const string AppIdPattern = "<key>application-identifier</key>\n[ \t]+<string>[A-Z0-9]+\\.(.*)</string>";

    public static ProvisionProfile ParseProfile(byte[] data) => new(
        ExtractProvisionData(data, UuidPattern),
        ExtractProvisionData(data, AppIdPattern),
        ExtractProvisionData(data, NamePattern),
        ExtractProvisionData(data, ExpirationPattern),
        data);

    /// <exception cref="IOException">The file cannot be read.</exception>
    public static ProvisionProfile ParseProfile(string path) => ParseProfile(File.ReadAllBytes(path));

    public static string? ExtractProvisionData(byte[] data, string pattern) =>
        Regex.Match(Encoding.UTF8.GetString(data), pattern) is { Success: true } match ? match.Groups[1].Value : null;

    /// <summary>Gives nothing when the file cannot be read, and logs why.</summary>
    public static byte[]? ReadFile(string path)
    {
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return null;
        }
    }
}
