using System.Reactive.Concurrency;

namespace Game.World;

/// <summary>Whoever sends agents somewhere. What they report runs on its scheduler, inside its own step.</summary>
public interface IStation
{
    string Name { get; }

    IScheduler Scheduler { get; }
}
