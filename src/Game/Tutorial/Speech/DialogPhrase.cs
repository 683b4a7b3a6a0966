using Engine;

namespace Game.Tutorial;

/// <summary>A line that somebody says to the player.</summary>
[Authored]
public sealed class DialogPhrase
{
    /// <summary>The number that the speaker has among the <see cref="DialogSpeakers"/>.</summary>
    [Authored] public readonly int SpeakerId;

    [Authored] public readonly LocalizedString Message;
    [Authored] public readonly EmotionEnum Emotion;
    [Authored] public readonly LayoutEnum Layout;

    /// <summary>Where the line stands when it is not said beside something.</summary>
    [Authored] public readonly ScreenPointEnum ScreenPoint;

    /// <summary>The mood of a speaker. The animators of the speakers know these numbers.</summary>
    public enum EmotionEnum
    {
        Default = 0,
        Idea = 1,
        Like = 2,
        Point = 3,
        Talk = 4,
    }

    /// <summary>The side on which the speaker stands beside his line.</summary>
    public enum LayoutEnum
    {
        Left = 0,
        Right = 1,
    }
}
