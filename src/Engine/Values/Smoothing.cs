namespace Engine;

/// <summary>
/// Follows a goal like a spring that never swings: about the smooth time after the goal stands still, the value is there.
/// The velocity belongs to the caller and carries over from step to step.
/// </summary>
public static class Smoothing
{
    const float LeastTime = 0.0001f;

    public static float Follow(
        float current, float goal, ref float velocity, float smoothTime, float seconds, float maxSpeed = float.PositiveInfinity)
    {
        smoothTime = MathF.Max(LeastTime, smoothTime);
        var reach = maxSpeed * smoothTime;
        var change = Math.Clamp(current - goal, -reach, reach);
        var (omega, decay) = Spring(smoothTime, seconds);
        var step = (velocity + omega * change) * seconds;
        velocity = (velocity - omega * step) * decay;
        var next = current - change + (change + step) * decay;
        if (goal - current > 0 ? next <= goal : next > goal)
            return next;
        velocity = 0;
        return goal;
    }

    public static Vector3 Follow(
        Vector3 current, Vector3 goal, ref Vector3 velocity, float smoothTime, float seconds, float maxSpeed = float.PositiveInfinity)
    {
        smoothTime = MathF.Max(LeastTime, smoothTime);
        var change = current - goal;
        var reach = maxSpeed * smoothTime;
        if (change.Length() > reach)
            change *= reach / change.Length();
        var (omega, decay) = Spring(smoothTime, seconds);
        var step = (velocity + omega * change) * seconds;
        velocity = (velocity - omega * step) * decay;
        var next = current - change + (change + step) * decay;
        if (Vector3.Dot(goal - current, next - goal) <= 0)
            return next;
        velocity = Vector3.Zero;
        return goal;
    }

    public static Vector2 Follow(
        Vector2 current, Vector2 goal, ref Vector2 velocity, float smoothTime, float seconds, float maxSpeed = float.PositiveInfinity)
    {
        var v = new Vector3(velocity, 0);
        var next = Follow(new Vector3(current, 0), new(goal, 0), ref v, smoothTime, seconds, maxSpeed);
        velocity = new(v.X, v.Y);
        return new(next.X, next.Y);
    }

    /// <summary>
    /// The strength of the spring. Its decay follows e^-x closely for the steps of a frame, and stays stable for long ones.
    /// </summary>
    static (float Omega, float Decay) Spring(float smoothTime, float seconds)
    {
        var omega = 2 / smoothTime;
        var x = omega * seconds;
        return (omega, 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x));
    }
}
