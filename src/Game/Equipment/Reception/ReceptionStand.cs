namespace Game.Equipment;

/// <summary>A desk, or the half of one, with its line of guests.</summary>
sealed class ReceptionStand(ReceptionViewPlacement placement)
{
    public ReceptionViewPlacement Placement { get; } = placement;

    public StationClientQueue Line { get; } = new();

    /// <summary>Somebody stands there or is on his way.</summary>
    public bool HasGuests => Line.Queue.Count > 0 || Line.Approaching.Count > 0;

    /// <summary>Everybody has heard that he stands in front.</summary>
    public QueuedClient? LastAnnounced { get; set; }
}
