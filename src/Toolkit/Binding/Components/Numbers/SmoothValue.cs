using Engine;

namespace Binding;

/// <summary>A number that runs after another one like on a spring that never swings over.</summary>
struct SmoothValue
{
    public float Target;
    public float Current;

    /// <summary>Whether the next step goes all the way.</summary>
    public bool Snaps;

    float _velocity;

    /// <summary>Takes over what the property asks for. Properties that hold no fraction change nothing.</summary>
    public void Aim(IProperty? property)
    {
        switch (property)
        {
            case FloatProperty number:
                Target = number.Value;
                break;
            case FluidDoubleProperty number:
                Target = (float)number.Value.Value;
                if (number.Value.ResetValue)
                    Current = 0;
                Snaps |= number.Value.IsInstant;
                break;
        }
    }

    /// <summary>
    /// Moves on. Called late in the frame, so that what has just appeared is right from its first picture on. False when there was
    /// nothing to do. A movement stands still while the game does; without a time for it there is none.
    /// </summary>
    public bool Advance(float smoothTime)
    {
        if (Snaps || smoothTime <= 0 && !IsThere)
        {
            Snaps = false;
            Current = Target;
            return true;
        }
        if (IsThere || Time.Delta <= 0)
            return false;
        Current = Smoothing.Follow(Current, Target, ref _velocity, smoothTime, Time.Delta);
        return true;
    }

    readonly bool IsThere =>
        MathF.Abs(Current - Target) < Math.Max(1e-6f * Math.Max(MathF.Abs(Current), MathF.Abs(Target)), 8 * float.Epsilon);
}
