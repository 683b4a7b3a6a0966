using Engine;

namespace Game.Tutorial;

/// <summary>One line that somebody says to the player.</summary>
[Authored]
public sealed class DialogPhrase
{
    /// <summary>Among the <see cref="DialogSpeakers"/>.</summary>
    [Authored] public readonly int SpeakerId;

    [Authored] public readonly LocalizedString Message;
    [Authored] public readonly EmotionEnum Emotion;
    [Authored] public readonly LayoutEnum Layout;

    /// <summary>Where it stands when it is not said beside something.</summary>
    [Authored] public readonly ScreenPointEnum ScreenPoint;

    /// <summary>The animators of the speakers know these numbers.</summary>
    public enum EmotionEnum
    {
        Default = 0,
        Idea = 1,
        Like = 2,
        Point = 3,
        Talk = 4,
    }

    public enum LayoutEnum
    {
        Left = 0,
        Right = 1,
    }
}
