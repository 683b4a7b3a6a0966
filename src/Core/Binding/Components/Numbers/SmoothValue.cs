using Engine;

namespace Binding;

/// <summary>A number that runs after another one like on a spring that never swings over.</summary>
struct SmoothValue
{
    public float Target;
    public float Current;

    /// <summary>The next step goes all the way.</summary>
    public bool Snaps;

    float _velocity;

    /// <summary>False when there was nothing to do. It stands still while the game does.</summary>
    public bool Advance(float smoothTime)
    {
        if (Snaps)
        {
            Snaps = false;
            Current = Target;
            return true;
        }
        if (IsThere || Time.Delta <= 0)
            return false;

        float pull = 2 / Math.Max(smoothTime, 0.0001f);
        float x = pull * Time.Delta;
        float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        float away = Current - Target;
        float pulled = (_velocity + pull * away) * Time.Delta;
        _velocity = (_velocity - pull * pulled) * decay;
        float next = Target + (away + pulled) * decay;
        if (away < 0 == next > Target)
        {
            next = Target;
            _velocity = 0;
        }
        Current = next;
        return true;
    }

    readonly bool IsThere =>
        MathF.Abs(Current - Target) < Math.Max(1e-6f * Math.Max(MathF.Abs(Current), MathF.Abs(Target)), 8 * float.Epsilon);
}
