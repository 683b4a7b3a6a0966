namespace Game.Level;

/// <summary>A scheduler that leaves work which comes during a tick for the next tick.</summary>
public sealed class MainThreadTickScheduler : TickScheduler
{
    protected override bool RunsNewWorkAtOnce => false;
}
