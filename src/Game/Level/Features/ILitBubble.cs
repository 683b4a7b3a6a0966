using Engine;

namespace Game.Level;

/// <summary>Shows a bubble over somebody, which a lesson can speak of.</summary>
public interface ILitBubble
{
    /// <summary>The middle of the bubble, or where it would hang.</summary>
    Transform BubblePoint { get; }

    /// <summary>Lifts the bubble over the darkness of a lesson.</summary>
    void SetHighlight(bool isLit);
}
