namespace Game.Events;

/// <summary>Ranks competitors: more than 0 when the first one stands above the second.</summary>
public abstract class CompetitorComparerBase : IComparer<ICompetitor>
{
    public int Compare(ICompetitor? a, ICompetitor? b)
    {
        if (ReferenceEquals(a, b))
            return 0;
        if (b == null)
            return 1;
        return a == null ? -1 : Rank(a, b);
    }

    protected abstract int Rank(ICompetitor a, ICompetitor b);

    protected static int ByPoints(ICompetitor a, ICompetitor b) => a.Score.Points.CompareTo(b.Score.Points);

    /// <summary>Puts the player above all others.</summary>
    protected static int ByPlayer(ICompetitor a, ICompetitor b) => a is CompetitorEntry ? 1 : b is CompetitorEntry ? -1 : 0;

    /// <summary>Puts the competitor who had his points earlier above the other.</summary>
    protected static int ByTime(ICompetitor a, ICompetitor b) => b.Score.Time.CompareTo(a.Score.Time);

    protected static int ByName(ICompetitor a, ICompetitor b) => string.CompareOrdinal(b.Name, a.Name);

    /// <summary>The first of these comparisons that finds a difference.</summary>
    protected static int First(int key, int next, int afterNext, int last)
    {
        if (key != 0)
            return key;
        if (next != 0)
            return next;
        return afterNext != 0 ? afterNext : last;
    }
}

/// <summary>Ranks competitors who still collect points: the player stands above those who have as many.</summary>
public sealed class CompetitorComparer : CompetitorComparerBase
{
    protected override int Rank(ICompetitor a, ICompetitor b) => First(ByPoints(a, b), ByPlayer(a, b), ByTime(a, b), ByName(a, b));
}

/// <summary>Ranks competitors who have reached the target: the first to arrive stands above the others.</summary>
public sealed class TournamentOpponentComparer : CompetitorComparerBase
{
    protected override int Rank(ICompetitor a, ICompetitor b) => First(ByPoints(a, b), ByTime(a, b), ByPlayer(a, b), ByName(a, b));
}
