using System.Text;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Services.Haptics;

/// <summary>
/// Lets the controller that the player holds vibrate. A clip is a JSON text with a list "amplitude" of moments and strengths; between two
/// moments the strength glides. Call <see cref="Tick"/> with every frame.
/// </summary>
public sealed class HapticController
{
    const float LastSeconds = 0.04f;    // how long the last strength holds
    const float Patience = 0.1f;        // seconds after which the motors rest if nothing more comes

    readonly record struct Point([property: JsonProperty("time")] float Time, [property: JsonProperty("amplitude")] float Amplitude);

    readonly List<Point> _clip = [];
    double _begin;

    /// <summary>True while the player holds a controller.</summary>
    public static bool IsSupported => Rumble.IsAvailable;

    public bool IsPlaying { get; private set; }

    public bool IsLooping { get; set; }

    float Length => _clip.Count == 0 ? 0 : _clip[^1].Time + LastSeconds;

    /// <summary>Loads a clip. One that cannot be read does nothing when it is played.</summary>
    public void Load(ReadOnlySpan<byte> clip)
    {
        _clip.Clear();
        try
        {
            _clip.AddRange(JObject.Parse(Encoding.UTF8.GetString(clip))["amplitude"]?.ToObject<Point[]>() ?? []);
        }
        catch (JsonException error)
        {
            Log.Error($"A vibration cannot be read: {error.Message}");
        }
    }

    public void Play()
    {
        IsPlaying = _clip.Count > 0;
        _begin = Time.UnscaledNow;
    }

    public void Stop()
    {
        if (IsPlaying)
            Rumble.Play(0, 0);
        IsPlaying = false;
    }

    public void Tick()
    {
        if (!IsPlaying)
            return;
        var time = (float)(Time.UnscaledNow - _begin);
        if (time < Length)
            Rumble.Play(StrengthAt(time), Patience);
        else if (IsLooping)
            Play();
        else
            Stop();
    }

    float StrengthAt(float time)
    {
        for (var i = 1; i < _clip.Count; i++)
        {
            var (from, to) = (_clip[i - 1], _clip[i]);
            if (time >= to.Time)
                continue;
            var way = Math.Clamp((time - from.Time) / (to.Time - from.Time), 0, 1);
            return from.Amplitude + (to.Amplitude - from.Amplitude) * way;
        }
        return _clip[^1].Amplitude;
    }
}
