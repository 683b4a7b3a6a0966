namespace Game.Background;

/// <param name="Progress">0 to 1.</param>
/// <param name="BytesToDownload">0 when nothing is downloaded.</param>
public readonly record struct StartupProgressInfo(float Progress, long BytesToDownload, long BytesDownloaded)
{
    public StartupProgressInfo(float progress) : this(progress, 0, 0) { }
}
