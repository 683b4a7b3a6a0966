using System.Reactive.Concurrency;

namespace Game.World;

/// <summary>Something that sends agents to placements, such as the desk or the kitchen.</summary>
public interface IStation
{
    string Name { get; }

    /// <summary>Runs what agents report, within the station's own step.</summary>
    IScheduler Scheduler { get; }
}
