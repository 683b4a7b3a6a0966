namespace Game.Background;

/// <summary>How far the start of the game, or the download of a restaurant, is.</summary>
/// <param name="Progress">From 0 to 1.</param>
/// <param name="BytesToDownload">The size of the whole download; 0 when nothing is downloaded.</param>
public readonly record struct StartupProgressInfo(float Progress, long BytesToDownload, long BytesDownloaded)
{
    public StartupProgressInfo(float progress) : this(progress, 0, 0) { }
}
