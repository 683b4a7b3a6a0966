namespace Varnholt.Tools;

/// <summary>
/// The running timers of one clock. A tick goes from the last one started to the first; callbacks may start
/// and stop any of them meanwhile.
/// </summary>
sealed class TimeEventRuns
{
    readonly List<TimeEventJob.Run?> _runs = [];
    bool _ticking;
    bool _hasGaps;

    public int Count => _runs.Count;

    public void Add(TimeEventJob.Run run) => _runs.Add(run);

    public void Remove(TimeEventJob.Run run)
    {
        int index = _runs.IndexOf(run);
        if (index < 0)
            return;

        if (_ticking)
        {
            // Leaves a gap, so that every other timer keeps its place until the tick is over.
            _runs[index] = null;
            _hasGaps = true;
        }
        else
        {
            _runs.RemoveAt(index);
        }
    }

    public void Tick()
    {
        _ticking = true;
        for (int i = _runs.Count - 1; i >= 0; i--)
            _runs[i]?.Tick();
        _ticking = false;

        if (!_hasGaps)
            return;
        _hasGaps = false;
        _runs.RemoveAll(static run => run == null);
    }

    public void Clear()
    {
        _runs.Clear();
        _hasGaps = false;
    }
}
