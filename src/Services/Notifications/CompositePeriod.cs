namespace Services.Notifications;

/// <summary>
/// The pieces that are left of a day, from the earliest to the latest. Pieces that meet become one. A period that is taken out leaves the
/// two moments at its ends, so that pieces without any length can remain.
/// </summary>
/// <remarks>Use one again and again: it keeps its memory.</remarks>
public sealed class CompositePeriod(int capacity)
{
    readonly List<Period> _subPeriods = new(capacity);

    public bool IsEmpty => _subPeriods.Count == 0;

    public IReadOnlyList<Period> SubPeriods => _subPeriods;

    public void Clear() => _subPeriods.Clear();

    public bool Contains(TimeSpan time)
    {
        foreach (var piece in _subPeriods)
            if (piece.Contains(time))
                return true;
        return false;
    }

    public void Merge(Period period)
    {
        if (period.IsEmpty)
            return;
        var first = 0;
        while (first < _subPeriods.Count && _subPeriods[first].To < period.From)
            first++;
        var end = first;
        for (; end < _subPeriods.Count && _subPeriods[end].From <= period.To; end++)
            period = new(Min(period.From, _subPeriods[end].From), Max(period.To, _subPeriods[end].To));
        _subPeriods.RemoveRange(first, end - first);
        _subPeriods.Insert(first, period);
    }

    public void Merge(CompositePeriod other)
    {
        foreach (var piece in other._subPeriods)
            Merge(piece);
    }

    public void Subtract(Period period)
    {
        if (period.IsEmpty)
            return;
        for (var i = _subPeriods.Count - 1; i >= 0; i--)
        {
            var piece = _subPeriods[i];
            var (holdsFrom, holdsTo) = (piece.Contains(period.From), piece.Contains(period.To));
            if (holdsFrom)
                _subPeriods[i] = piece with { To = period.From };
            if (holdsFrom && holdsTo)
            {
                _subPeriods.Insert(i + 1, piece with { From = period.To });
                return;
            }
            if (holdsTo)
                _subPeriods[i] = piece with { From = period.To };
            else if (!holdsFrom && period.Contains(piece.From) && period.Contains(piece.To))
                _subPeriods.RemoveAt(i);
        }
    }

    public void Subtract(CompositePeriod other)
    {
        foreach (var piece in other._subPeriods)
            Subtract(piece);
    }

    public void Intersect(Period period)
    {
        for (var i = _subPeriods.Count - 1; i >= 0; i--)
        {
            _subPeriods[i] = _subPeriods[i].Intersect(period);
            if (_subPeriods[i].IsEmpty)
                _subPeriods.RemoveAt(i);
        }
    }

    public void Intersect(CompositePeriod other)
    {
        for (var i = _subPeriods.Count - 1; i >= 0; i--)
        {
            var piece = _subPeriods[i];
            _subPeriods.RemoveAt(i);
            var next = i;
            foreach (var common in other._subPeriods)
                if (piece.Intersect(common) is { IsEmpty: false } part)
                    _subPeriods.Insert(next++, part);
        }
    }

    /// <summary>Picks a moment of the pieces by chance, each as likely as every other. Zero when there are no pieces.</summary>
    public TimeSpan GetRandomTime()
    {
        if (IsEmpty)
            return TimeSpan.Zero;
        var total = 0.0;
        foreach (var piece in _subPeriods)
            total += piece.Duration.TotalSeconds;
        var left = total * Engine.Random.Value;
        foreach (var piece in _subPeriods)
        {
            if (left <= piece.Duration.TotalSeconds)
                return piece.From + TimeSpan.FromMilliseconds(Math.Round(left * 1000));
            left -= piece.Duration.TotalSeconds;
        }
        return _subPeriods[^1].To;
    }

    static TimeSpan Min(TimeSpan a, TimeSpan b) => a < b ? a : b;

    static TimeSpan Max(TimeSpan a, TimeSpan b) => a > b ? a : b;
}
