using System.Threading;
using Engine;

namespace Game.World;

/// <summary>Flies one object along a bent way.</summary>
public static class FlightPathAnimator
{
    const float MostBulge = 0.3f, MostWave = 0.1f;   // of the distance
    const float ArcPeak = 0.4f;   // of the way

    /// <param name="Duration">Seconds.</param>
    /// <param name="HoldAfterArrival">Seconds that an arc waits at its end.</param>
    public readonly record struct FlightSettings(Transform Target, Vector3 From, Vector3 To, Sprite? Icon, float Duration, CancellationToken Cancellation = default,
        Action? OnArrived = null, float HoldAfterArrival = 0);

    /// <param name="singleArcChance">0 always swings to both sides, 1 never.</param>
    public static Task FlyAsync(FlightSettings settings, float singleArcChance) => singleArcChance > Engine.Random.Value ? FlyArcAsync(settings) : FlyWaveAsync(settings);

    /// <summary>Bent to one side.</summary>
    public static async Task FlyArcAsync(FlightSettings settings)
    {
        var bulge = Engine.Random.Range(-MostBulge, MostBulge);
        await FollowAsync(settings, way => bulge * MathF.Sin((way < ArcPeak ? way / ArcPeak : (1 - way) / (1 - ArcPeak)) * MathF.PI / 2));
        await Wait.Seconds(settings.HoldAfterArrival, settings.Cancellation);
    }

    /// <summary>First to one side, then to the other.</summary>
    public static Task FlyWaveAsync(FlightSettings settings)
    {
        var side = Engine.Random.Value > 0.5f ? 1 : -1;
        var (first, second) = (side * Engine.Random.Range(0, MostWave), -side * Engine.Random.Range(0, MostWave));
        return FollowAsync(settings, way => way switch
        {
            < 0.25f => first * MathF.Sin(2 * MathF.PI * way),
            < 0.75f => first + Math.Clamp(MathF.Sin(((way - 0.25f) * 2 - 0.5f) * MathF.PI) * 0.5f + 0.5f, 0, 1) * (second - first),
            _ => second * MathF.Sin(2 * MathF.PI * (1 - way)),
        });
    }

    /// <param name="bend">How far it is beside the straight way, as a part of the distance.</param>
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
