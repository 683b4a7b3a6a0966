using Binding;

namespace SVCore;

/// <summary>A clock over something that takes its time.</summary>
public sealed class TimerBubble : UIFloatingHint
{
    public readonly FloatProperty Phase = new();
    public readonly BoolProperty IsSpeedUp = new();

    /// <param name="phase">The part of the time that is over, from 0 to 1.</param>
    public TimerBubble SetPhase(float phase)
    {
        Phase.Value = phase;
        return this;
    }

    public TimerBubble SetSpeedUp(bool isSpeedUp)
    {
        IsSpeedUp.Value = isSpeedUp;
        return this;
    }
}
