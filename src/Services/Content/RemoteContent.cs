using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Net.Http;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Engine;
using Newtonsoft.Json;
using Services.Network;

namespace Services.Content;

/// <summary>
/// Knows which content the game has and where the rest is: the server has packs of what a build has not brought along. A pack is used only
/// when it is exactly the one that was announced, holds nothing but content, and stays in its own folder. Content that the build has
/// brought along wins over packs.
/// </summary>
public static class RemoteContent
{
    const string Place = "/content/", CatalogName = "catalog.json";
    const string ReplacedEnding = ".replaced";   // of an empty file beside a pack whose place a newer one has taken
    const string ArrivingEnding = ".new";        // of the folder of a pack that is being unpacked
    const int LargestCatalog = 1024 * 1024;
    const long LargestPack = 512L * 1024 * 1024;   // unpacked
    static readonly string[] _kinds = [".xml", ".svg", ".txt", ".tsv", ".json"];   // of files that a pack may hold

    static Dictionary<string, ContentPack> _packsByKey = new(StringComparer.OrdinalIgnoreCase);

    static Task _asking = Task.CompletedTask;   // the last question for the catalog

    static RemoteContent() => GameLoop.OnReset(static () =>
    {
        _packsByKey = new(StringComparer.OrdinalIgnoreCase);
        _asking = Task.CompletedTask;
    });

    static string Folder => Path.Combine(DataFolders.Cache, "packs");

    /// <summary>Adds the packs that were downloaded before to the game's content, and asks the server which others there are.</summary>
    /// <returns>The size of the server's list in bytes; 0 without a server.</returns>
    /// <exception cref="HttpRequestException">The server does not answer.</exception>
    /// <exception cref="InvalidDataException">The server's list cannot be used.</exception>
    public static async Task<long> UpdateCatalogAsync(CancellationToken token = default)
    {
        if (Directory.Exists(Folder))
        {
            RemoveReplaced();
            foreach (var pack in Directory.EnumerateDirectories(Folder).Where(IsUsable).Order(StringComparer.Ordinal))
                DataFolders.AddContent(pack);
        }
        if (NetworkSessionSettings.UsualServerAddress == "")
            return 0;
        var asking = AskForCatalogAsync(token);
        _asking = asking;
        return await asking;
    }

    static bool IsUsable(string folder) =>
        !folder.EndsWith(ArrivingEnding, StringComparison.Ordinal) && !File.Exists(folder + ReplacedEnding);

    /// <summary>Ends when the server has sent its list, or will not. It ends at once when nobody has asked for the list.</summary>
    public static Task WaitForCatalogAsync(CancellationToken token) =>
        _asking.IsCompleted ? Task.CompletedTask : _asking.ContinueWith(static _ => { }, TaskScheduler.Default).WaitAsync(token);

    static async Task<long> AskForCatalogAsync(CancellationToken token)
    {
        var catalog = await Task.Run(() => PlainHttp.DownloadAsync(AddressOf(CatalogName), LargestCatalog, token), token);
        _packsByKey = Read(catalog);
        return catalog.Length;
    }

    /// <summary>The pack that has to be fetched before this asset can be loaded; null when the asset is here.</summary>
    /// <exception cref="FileNotFoundException">Neither the game nor the server has the asset.</exception>
    public static ContentPack? Locate(string key)
    {
        if (Assets.Exists(key))
            return null;
        return _packsByKey.GetValueOrDefault(key)
            ?? throw new FileNotFoundException($"The game has no \"{key}\", and nobody says where it could be had.");
    }

    /// <summary>
    /// Fetches packs that are newer than those which were downloaded before. They take their place with the next start, because the game
    /// may have read a part of the old ones.
    /// </summary>
    public static async Task RenewAsync(CancellationToken token)
    {
        await WaitForCatalogAsync(token);
        foreach (var (key, pack) in _packsByKey.ToArray())
        {
            if (FindFormerPack(key, pack) is not { } former)
                continue;
            if (!Directory.Exists(Path.Combine(Folder, pack.Hash)))
                await Task.Run(() => FetchAsync(pack, new(), token), token);
            await DiskWriter.Write(former + ReplacedEnding, "");
        }
    }

    /// <returns>The folder of an older pack that has the asset; null when the asset is new, or the game has brought it along.</returns>
    static string? FindFormerPack(string key, ContentPack pack)
    {
        var place = Folder + Path.DirectorySeparatorChar;
        if (!Assets.Exists(key))
            return null;
        if (DataFolders.ContentFile(key + ".xml") is not { } file || !file.StartsWith(place, StringComparison.Ordinal))
            return null;
        var former = place + file[place.Length..].Split(Path.DirectorySeparatorChar)[0];
        return former == place + pack.Hash || File.Exists(former + ReplacedEnding) ? null : former;
    }

    /// <summary>Removes packs whose place a newer one has taken. What cannot be removed now goes with another start.</summary>
    static void RemoveReplaced()
    {
        foreach (var mark in Directory.GetFiles(Folder, "*" + ReplacedEnding))
        {
            try
            {
                var pack = mark[..^ReplacedEnding.Length];
                if (Directory.Exists(pack))
                    Directory.Delete(pack, recursive: true);
                SafeFile.Delete(mark);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"An old pack could not be removed: {error.Message}");
            }
        }
    }

    /// <summary>Downloads packs one after the other. Those that are complete stay when the download breaks off.</summary>
    public static ContentDownload Download(IReadOnlyList<ContentPack> packs, CancellationToken token)
    {
        var download = new ContentDownload();
        download.Task = DownloadAsync(packs, download, token);
        return download;
    }

    static async Task DownloadAsync(IReadOnlyList<ContentPack> packs, ContentDownload download, CancellationToken token)
    {
        foreach (var pack in packs)
        {
            DataFolders.AddContent(await Task.Run(() => FetchAsync(pack, download, token), token));
            download.Finish(pack);
        }
    }

    /// <returns>The folder with the content of the pack.</returns>
    static async Task<string> FetchAsync(ContentPack pack, ContentDownload download, CancellationToken token)
    {
        Directory.CreateDirectory(Folder);
        using var file = new FileStream(Path.Combine(Folder, pack.Hash + ".part"),
            FileMode.Create, FileAccess.ReadWrite, FileShare.None, 4096, FileOptions.DeleteOnClose);
        await PlainHttp.DownloadAsync(AddressOf(pack.Hash + ".zip"), pack.Size, file, download.Report, token);
        file.Position = 0;
        if (Convert.ToHexStringLower(await SHA256.HashDataAsync(file, token)) != pack.Hash)
            throw new InvalidDataException($"The pack {pack.Name} has not arrived as it was announced.");
        var place = Path.Combine(Folder, pack.Hash);
        var arriving = place + ArrivingEnding;
        if (Directory.Exists(arriving))
            Directory.Delete(arriving, recursive: true);
        await UnpackAsync(file, arriving, pack, token);
        if (Directory.Exists(place))
            Directory.Delete(place, recursive: true);
        Directory.Move(arriving, place);
        return place;
    }

    static async Task UnpackAsync(Stream file, string folder, ContentPack pack, CancellationToken token)
    {
        using var archive = new ZipArchive(file, ZipArchiveMode.Read, leaveOpen: true);
        if (archive.Entries.Sum(static entry => entry.Length) > LargestPack)
            throw new InvalidDataException($"The pack {pack.Name} is too large.");
        foreach (var entry in archive.Entries.Where(static entry => !entry.FullName.EndsWith('/')))
        {
            var path = Path.GetFullPath(Path.Combine(folder, entry.FullName));
            var isInside = path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal);
            if (!isInside || !_kinds.Contains(Path.GetExtension(path)))
                throw new InvalidDataException($"The pack {pack.Name} holds \"{entry.FullName}\", which is no content.");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            await entry.ExtractToFileAsync(path, overwrite: false, token);
        }
    }

    static Dictionary<string, ContentPack> Read(byte[] catalog)
    {
        try
        {
            var found = new Dictionary<string, ContentPack>(StringComparer.OrdinalIgnoreCase);
            foreach (var pack in JsonConvert.DeserializeObject<ContentPack[]>(Encoding.UTF8.GetString(catalog)) ?? [])
            {
                if (pack is not { Name: not null, Size: > 0, Hash.Length: 64, Keys: not null } || !pack.Hash.All(char.IsAsciiHexDigitLower))
                    throw new JsonException($"the pack \"{pack?.Name}\" is not complete.");
                foreach (var key in pack.Keys)
                    found[key] = pack;
            }
            return found;
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"The list of packs cannot be used: {error.Message}", error);
        }
    }

    static Uri AddressOf(string name) => new(NetworkSessionSettings.UsualServerAddress.TrimEnd('/') + Place + name);
}
