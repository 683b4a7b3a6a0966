using Engine;

namespace Game.Events;

/// <summary>The names and faces of the opponents, in the order in which they are given out.</summary>
public sealed class TournamentOpponentViewsDB : Asset
{
    [Authored] public List<View> Views = [];

    [Authored]
    public sealed class View
    {
        public string Name = "";
        public Sprite? Avatar;
    }
}
