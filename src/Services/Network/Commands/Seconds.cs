namespace Services.Network;

/// <summary>How long commands may take.</summary>
static class Seconds
{
    /// <summary>The time for commands that the start of the game or a window waits for.</summary>
    public const float Short = 3;
}
