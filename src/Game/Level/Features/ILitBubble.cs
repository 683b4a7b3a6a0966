using Engine;

namespace Game.Level;

/// <summary>Has a bubble over somebody that a lesson can speak of.</summary>
public interface ILitBubble
{
    /// <summary>The middle of the bubble, or where it would hang.</summary>
    Transform BubblePoint { get; }

    /// <summary>Lifts it over the darkness of a lesson.</summary>
    void SetHighlight(bool isLit);
}
