using System.Globalization;
using System.Linq;
using Engine;

namespace Game.World;

/// <summary>What a vibration feels like.</summary>
public enum HapticType
{
    None = -1,
    Selection = 0,
    Success = 1,
    Warning = 2,
    Failure = 3,
    LightImpact = 4,
    MediumImpact = 5,
    HeavyImpact = 6,
    RigidImpact = 7,
    SoftImpact = 8,
    LightTriple = 9,
    Linear = 10,
    Custom = 1000,
    CustomInstantLightImpact = 1001,
    CustomInstantMediumImpact = 1002,
}

/// <summary>One kind of vibration as devices play it.</summary>
/// <param name="Pattern">For devices that know strengths.</param>
/// <param name="Timings">Seconds, for those that know none.</param>
public sealed record HapticPreset(HapticType Type, bool PlayAsCustom, byte[] Pattern, float[] Timings);

/// <summary>One kind of vibration as it is written: how strong it is at which moment, in a drawing for each family of devices.</summary>
[Authored]
public sealed class VibrationPresetSettings
{
    public HapticType HapticType;
    public List<Point> Ios = [new()], Android = [new()];
    public float AndroidAmplitudeMultiplier = 1;
    public bool PlayAsCustom;

    /// <summary>Seconds, and a strength from 0 to 1.</summary>
    [Authored]
    public sealed class Point
    {
        public float Time, Amplitude = 0.471f;
    }
}

/// <summary>Writes a vibration into the text that devices read.</summary>
public static class HapticPatternBuilder
{
    const string Placeholder = "{amplitude-envelope}";

    /// <param name="template">Has the place for the strengths.</param>
    public static string BuildEnvelope(VibrationPresetSettings settings, string? template, NumberFormatInfo format)
    {
        if (template == null)
            return "";
        var (points, factor) = OperatingSystem.IsAndroid() ? (settings.Android, settings.AndroidAmplitudeMultiplier) : (settings.Ios, 1);
        var envelope = string.Join(",", points.Select(point =>
            $"{{ \"time\":{point.Time.ToString("G", format)},\"amplitude\":{Math.Clamp(point.Amplitude * factor, 0, 1).ToString("G", format)}}}"));
        return template.Replace(Placeholder, envelope);
    }
}
