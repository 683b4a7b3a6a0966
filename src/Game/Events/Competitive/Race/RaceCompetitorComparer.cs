namespace Game.Events;

/// <summary>
/// Gives the lanes of a race: the first one to the player, the others by name. So nobody changes his lane during a race.
/// </summary>
public sealed class RaceCompetitorComparer : CompetitorComparerBase
{
    protected override int Rank(ICompetitor a, ICompetitor b)
    {
        var player = ByPlayer(a, b);
        return player != 0 ? player : ByName(a, b);
    }
}
