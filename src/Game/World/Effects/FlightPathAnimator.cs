using System.Threading;
using Engine;

namespace Game.World;

/// <summary>Lets an object fly along a bent way.</summary>
public static class FlightPathAnimator
{
    const float MostBulge = 0.3f;   // how far an arc leaves the straight way, as a part of its length
    const float MostWave = 0.1f;    // the same for a wave
    const float ArcPeak = 0.4f;     // after which part of the way an arc turns back

    /// <param name="Duration">How long the flight takes, in seconds.</param>
    /// <param name="HoldAfterArrival">How long an arc waits at its end, in seconds.</param>
    public readonly record struct FlightSettings(Transform Target, Vector3 From, Vector3 To, Sprite? Icon, float Duration,
        CancellationToken Cancellation = default, Action? OnArrived = null, float HoldAfterArrival = 0);

    /// <summary>Flies an arc or a wave, by chance.</summary>
    /// <param name="singleArcChance">How probable an arc is, from 0 to 1.</param>
    public static Task FlyAsync(FlightSettings settings, float singleArcChance) =>
        singleArcChance > Engine.Random.Value ? FlyArcAsync(settings) : FlyWaveAsync(settings);

    /// <summary>Flies along a way that is bent to one side.</summary>
    public static async Task FlyArcAsync(FlightSettings settings)
    {
        var bulge = Engine.Random.Range(-MostBulge, MostBulge);
        await FollowAsync(settings, way => bulge * BendOfArc(way));
        await Wait.Seconds(settings.HoldAfterArrival, settings.Cancellation);
    }

    static float BendOfArc(float way)
    {
        var rise = way < ArcPeak ? way / ArcPeak : (1 - way) / (1 - ArcPeak);
        return MathF.Sin(rise * MathF.PI / 2);
    }

    /// <summary>Flies along a way that is bent to one side first, and then to the other.</summary>
    public static Task FlyWaveAsync(FlightSettings settings)
    {
        var side = Engine.Random.Value > 0.5f ? 1 : -1;
        var first = side * Engine.Random.Range(0, MostWave);
        var second = -side * Engine.Random.Range(0, MostWave);
        return FollowAsync(settings, way => BendOfWave(way, first, second));
    }

    static float BendOfWave(float way, float first, float second)
    {
        if (way < 0.25f)
            return first * MathF.Sin(2 * MathF.PI * way);
        if (way >= 0.75f)
            return second * MathF.Sin(2 * MathF.PI * (1 - way));
        var change = MathF.Sin(((way - 0.25f) * 2 - 0.5f) * MathF.PI) * 0.5f + 0.5f;
        return first + Math.Clamp(change, 0, 1) * (second - first);
    }

    /// <param name="bend">How far beside the straight way the object is after a part of it, as a part of its length.</param>
    static async Task FollowAsync(FlightSettings settings, Func<float, float> bend)
    {
        var way = settings.To - settings.From;
        var side = new Vector3(-way.Y, way.X, 0);
        for (var remaining = settings.Duration; remaining > 0; remaining -= Time.UnscaledDelta)
        {
            var share = MathF.Pow(1 - remaining / settings.Duration, 3);
            settings.Target.Position = settings.From + way * share + side * bend(share);
            await Wait.NextFrame(settings.Cancellation);
        }
        settings.OnArrived?.Invoke();
    }
}
