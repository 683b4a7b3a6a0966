namespace Game.Events;

/// <summary>Ranks competitors: more than 0 when the first one stands above the second.</summary>
public abstract class CompetitorComparerBase : IComparer<ICompetitor>
{
    public int Compare(ICompetitor? a, ICompetitor? b) => ReferenceEquals(a, b) ? 0 : b == null ? 1 : a == null ? -1 : Rank(a, b);

    protected abstract int Rank(ICompetitor a, ICompetitor b);

    protected static int ByPoints(ICompetitor a, ICompetitor b) => a.Score.Points.CompareTo(b.Score.Points);

    /// <summary>The player first.</summary>
    protected static int ByPlayer(ICompetitor a, ICompetitor b) => a is CompetitorEntry ? 1 : b is CompetitorEntry ? -1 : 0;

    /// <summary>The earlier one first.</summary>
    protected static int ByTime(ICompetitor a, ICompetitor b) => b.Score.Time.CompareTo(a.Score.Time);

    protected static int ByName(ICompetitor a, ICompetitor b) => string.CompareOrdinal(b.Name, a.Name);

    protected static int First(int key, int next, int afterNext, int last) => key != 0 ? key : next != 0 ? next : afterNext != 0 ? afterNext : last;
}

/// <summary>As long as points are collected: the player stands above those who have as many.</summary>
public sealed class CompetitorComparer : CompetitorComparerBase
{
    protected override int Rank(ICompetitor a, ICompetitor b) => First(ByPoints(a, b), ByPlayer(a, b), ByTime(a, b), ByName(a, b));
}

/// <summary>Among those who have reached the target: who was there first.</summary>
public sealed class TournamentOpponentComparer : CompetitorComparerBase
{
    protected override int Rank(ICompetitor a, ICompetitor b) => First(ByPoints(a, b), ByTime(a, b), ByPlayer(a, b), ByName(a, b));
}
