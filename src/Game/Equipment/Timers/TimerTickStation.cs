using Game.Clients;
using Game.Level;
using Varnholt.Tools.Collections;

namespace Game.Equipment;

/// <summary>Moves every countdown of a level on. Behind the menu there is none of it, and nothing counts down.</summary>
public sealed class TimerTickStation : StationBase
{
    protected override bool IsActive => CountdownTimer.All.Count > 0;

    protected override void OnInit() { }

    protected override void OnModelStep(double seconds)
    {
        // Timers come and go meanwhile, and each of those that stay has its turn once.
        using var timers = PooledList<CountdownTimer>.Rent();
        for (var i = 0; i < CountdownTimer.All.Count; i++)
            timers.Add(CountdownTimer.All[i]);
        for (var i = 0; i < timers.Count; i++)
            if (!timers[i].IsDisposed)
                timers[i].Tick(seconds);
    }
}
