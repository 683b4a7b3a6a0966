namespace Engine;

/// <summary>A point of a curve: its tangents are slopes, value per second.</summary>
public readonly record struct Keyframe(float Time, float Value, float InTangent = 0, float OutTangent = 0);

/// <summary>A smooth value over time, held at its first and last key outside them.</summary>
[Authored]
public sealed class AnimationCurve
{
    [Authored] readonly List<Keyframe> _keys = [];

    public AnimationCurve() { }

    public AnimationCurve(params ReadOnlySpan<Keyframe> keys)
    {
        foreach (var key in keys)
            AddKey(key);
    }

    public static AnimationCurve Linear(float startTime, float startValue, float endTime, float endValue)
    {
        var slope = endTime == startTime ? 0 : (endValue - startValue) / (endTime - startTime);
        return new(new(startTime, startValue, slope, slope), new(endTime, endValue, slope, slope));
    }

    public static AnimationCurve EaseInOut(float startTime, float startValue, float endTime, float endValue) =>
        new(new(startTime, startValue), new(endTime, endValue));

    /// <summary>Reads moments with their values, as in animators: "0: 0.2; 0.3: 1.1; 1: 0". The way between them is soft.</summary>
    public static AnimationCurve Parse(string text)
    {
        var curve = new AnimationCurve();
        foreach (var (time, value) in KeyText.Split(text))
            curve.AddKey(new(time, ContentValues.Numbers(value, 1, 1)[0]));
        return curve;
    }

    public IReadOnlyList<Keyframe> Keys => _keys;

    public float LastTime => _keys.Count == 0 ? 0 : _keys[^1].Time;

    /// <summary>Adds a key in order of time; a key at the same time is replaced.</summary>
    public int AddKey(Keyframe key)
    {
        var i = 0;
        while (i < _keys.Count && _keys[i].Time < key.Time)
            i++;
        if (i < _keys.Count && _keys[i].Time == key.Time)
            _keys[i] = key;
        else
            _keys.Insert(i, key);
        return i;
    }

    public float Evaluate(float time)
    {
        if (_keys.Count == 0)
            return 0;
        if (time <= _keys[0].Time)
            return _keys[0].Value;
        if (time >= _keys[^1].Time)
            return _keys[^1].Value;
        var i = 1;
        while (_keys[i].Time < time)
            i++;
        var (a, b) = (_keys[i - 1], _keys[i]);
        var span = b.Time - a.Time;
        var t = (time - a.Time) / span;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.OutTangent
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.InTangent;
    }
}

/// <summary>A colour over 0 to 1, blended between its stops.</summary>
[Authored]
public sealed class Gradient
{
    [Authored] readonly List<GradientStop> _stops = [];

    public Gradient() { }

    public Gradient(params ReadOnlySpan<GradientStop> stops)
    {
        foreach (var stop in stops)
            _stops.Add(stop);
    }

    /// <summary>Reads the stops from first to last: "0: #FFFFFF; 0.7: #FFFFFF; 1: #FFFFFF00".</summary>
    public static Gradient Parse(string text)
    {
        var gradient = new Gradient();
        foreach (var (at, value) in KeyText.Split(text))
        {
            if (!Color.TryParse(value, out var color))
                throw new FormatException($"\"{value}\" is no colour; write #RRGGBB or #RRGGBBAA");
            gradient._stops.Add(new(at, color));
        }
        return gradient;
    }

    public IReadOnlyList<GradientStop> Stops => _stops;

    public Color Evaluate(float at)
    {
        if (_stops.Count == 0)
            return Color.White;
        if (at <= _stops[0].At)
            return _stops[0].Color;
        for (var i = 1; i < _stops.Count; i++)
        {
            var (a, b) = (_stops[i - 1], _stops[i]);
            if (at <= b.At)
                return Color.Lerp(a.Color, b.Color, (at - a.At) / Math.Max(b.At - a.At, 1e-6f));
        }
        return _stops[^1].Color;
    }
}

public readonly record struct GradientStop(float At, Color Color);

/// <summary>The form in which content writes what changes over time: "TIME: VALUE; TIME: VALUE".</summary>
static class KeyText
{
    public static IEnumerable<(float Time, string Value)> Split(string text)
    {
        var isEmpty = true;
        foreach (var key in text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var colon = key.IndexOf(':');
            if (colon < 0)
                throw new FormatException($"\"{key}\" is no key; write TIME: VALUE");
            yield return (ContentValues.Numbers(key[..colon], 1, 1)[0], key[(colon + 1)..].Trim());
            isEmpty = false;
        }
        if (isEmpty)
            throw new FormatException("it needs keys, such as \"0: 0.6; 1: 1\"");
    }
}
