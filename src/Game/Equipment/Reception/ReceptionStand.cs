namespace Game.Equipment;

/// <summary>A desk, or the half of one, with its line of guests.</summary>
sealed class ReceptionStand(ReceptionViewPlacement placement)
{
    public ReceptionViewPlacement Placement { get; } = placement;

    public StationClientQueue Line { get; } = new();

    /// <summary>Who is to be helped next. He stands in line or is on his way to it.</summary>
    public QueuedClient? Next
    {
        get
        {
            for (var i = 0; i < Line.Queue.Count; i++)
                if (!Line.Queue[i].IsDone)
                    return Line.Queue[i];
            return Line.Approaching.Count > 0 ? Line.Approaching[0] : null;
        }
    }

    /// <summary>When the player has last tapped the desk, in seconds of the level.</summary>
    public double LastTap { get; set; }

    /// <summary>True while that tap waits until somebody can be helped here.</summary>
    public bool KeepsTap { get; set; }

    /// <summary>Seats that the table must have for which that tap waits. 0 when it does not wait for a table.</summary>
    public int MissingSeats { get; set; }

    /// <summary>The guest who was last announced as the first in line.</summary>
    public QueuedClient? LastAnnounced { get; set; }
}
