namespace Services.Network;

/// <summary>How long commands may take.</summary>
static class Seconds
{
    /// <summary>For what the start of the game may wait for.</summary>
    public const float Short = 3;
}
