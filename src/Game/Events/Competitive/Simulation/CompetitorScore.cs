namespace Game.Events;

/// <param name="Time">When the points were reached, since the player set off.</param>
public readonly record struct CompetitorScore(int Points, TimeSpan Time)
{
    public override string ToString() => $"{Points} [{Time:d\\.hh\\:mm\\:ss}]";
}
