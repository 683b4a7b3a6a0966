using System.Linq;
using Game.Clients;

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

    /// <summary>Guests in line or on their way to it who were tapped themselves, and have not been helped yet.</summary>
    public IEnumerable<QueuedClient> Tapped =>
        Line.Queue.Concat(Line.Approaching).Where(static client => client is { IsTapped: true, IsDone: false });

    /// <summary>When the player has last tapped the desk, in <see cref="IClientRegistry.GuestTime"/>.</summary>
    public double LastTap { get; set; }

    /// <summary>True while that tap waits until somebody can be helped here.</summary>
    public bool KeepsTap { get; set; }

    /// <summary>True when that tap was for a guest who was refused a table, and waits until there is one.</summary>
    public bool HasRefused { get; set; }

    /// <summary>The guest who was last announced as the first in line.</summary>
    public QueuedClient? LastAnnounced { get; set; }
}
