using Varnholt.Tools.ActionExtensions;

namespace Varnholt.Tools;

/// <summary>
/// What the timers share: a run that calls back on every tick of its clock until the timer is over.
/// Disposing the run stops it without a word.
/// </summary>
public abstract class TimeEventJob : ICompletable
{
    public virtual bool IsCompleted => true;

    private protected IDisposable DoJob(TimeEventRuns list, Action? tick, Action? done)
    {
        var run = new Run(this, list, tick, done);
        list.Add(run);
        return run;
    }

    internal sealed class Run(TimeEventJob timer, TimeEventRuns list, Action? tick, Action? done) : IDisposable
    {
        bool _ended;

        public void Tick()
        {
            tick.TryCatchCall();
            if (_ended || !timer.IsCompleted)
                return;
            Dispose();
            done.TryCatchCall();
        }

        public void Dispose()
        {
            if (_ended)
                return;
            _ended = true;
            list.Remove(this);
        }
    }
}
