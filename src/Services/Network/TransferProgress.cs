namespace Services.Network;

/// <summary>How far a download has come.</summary>
/// <param name="Done">Bytes that have arrived.</param>
/// <param name="Total">Bytes of the whole; 0 when the server has not told them.</param>
/// <param name="Retries">Attempts that failed before this one.</param>
public readonly record struct TransferProgress(long Done, long Total, int Retries, int MaxRetries)
{
    public float Fraction => Total == 0 ? 0 : (float)Done / Total;

    public int Percent => Total == 0 ? 0 : (int)Math.Round(Done * 100.0 / Total);
}

public delegate void StatusCallback(TransferProgress progress);
