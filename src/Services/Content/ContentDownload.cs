using System.Threading;

namespace Services.Content;

/// <summary>A download of content packs, and how far it has come.</summary>
public sealed class ContentDownload
{
    long _finished, _present;

    /// <summary>Ends when all packs can be used, and fails with the first that cannot.</summary>
    public Task Task { get; internal set; } = Task.CompletedTask;

    public long BytesDownloaded => Interlocked.Read(ref _finished) + Interlocked.Read(ref _present);

    internal void Report(long bytesOfPack) => Interlocked.Exchange(ref _present, bytesOfPack);

    internal void Finish(ContentPack pack)
    {
        Interlocked.Exchange(ref _present, 0);
        Interlocked.Add(ref _finished, pack.Size);
    }
}
