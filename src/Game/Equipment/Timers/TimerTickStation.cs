using Game.Clients;
using Game.Level;

namespace Game.Equipment;

/// <summary>Moves every countdown of a level on. Behind the menu there is none of it, and nothing counts down.</summary>
public sealed class TimerTickStation : StationBase
{
    protected override bool IsActive => CountdownTimer.All.Count > 0;

    protected override void OnInit() { }

    protected override void OnModelStep(double seconds)
    {
        // Timers come and go meanwhile. A new one behind the present place still takes part.
        for (var i = 0; i < CountdownTimer.All.Count; i++)
            CountdownTimer.All[i].Tick(seconds);
    }
}
