namespace Game.Events;

/// <summary>Who races where: the player in the first lane, the others by their names. So nobody changes his lane during a race.</summary>
public sealed class RaceCompetitorComparer : CompetitorComparerBase
{
    protected override int Rank(ICompetitor a, ICompetitor b) => ByPlayer(a, b) is not 0 and var player ? player : ByName(a, b);
}
