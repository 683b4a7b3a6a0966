namespace Game.Level;

/// <summary>A tick scheduler that leaves work which comes during a tick for the next one.</summary>
public sealed class MainThreadTickScheduler : TickScheduler
{
    protected override bool RunsNewWorkAtOnce => false;
}
