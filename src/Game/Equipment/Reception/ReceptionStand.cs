namespace Game.Equipment;

/// <summary>A desk, or the half of one, with its line of guests.</summary>
sealed class ReceptionStand(ReceptionViewPlacement placement)
{
    public ReceptionViewPlacement Placement { get; } = placement;

    public StationClientQueue Line { get; } = new();

    /// <summary>Everybody has heard that he stands in front.</summary>
    public QueuedClient? LastAnnounced { get; set; }
}
