using Engine;

namespace Game.Events;

/// <summary>The player in a rating.</summary>
public sealed class CompetitorEntry : ICompetitor
{
    public string Name { get; set; } = "";

    public Sprite? Avatar { get; set; }

    public CompetitorScore Score { get; set; }
}
