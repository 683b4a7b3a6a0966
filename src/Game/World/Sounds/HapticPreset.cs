using System.Globalization;
using System.Linq;
using Engine;

namespace Game.World;

/// <summary>The vibrations that the player can feel.</summary>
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

/// <summary>A vibration as devices play it.</summary>
/// <param name="Pattern">The strength at each moment, for devices that can vibrate more or less.</param>
/// <param name="Timings">Moments in seconds, for devices that can only vibrate or not.</param>
public sealed record HapticPreset(HapticType Type, bool PlayAsCustom, byte[] Pattern, float[] Timings);

/// <summary>A vibration as content describes it: how strong it is at which moment, for each family of devices.</summary>
[Authored]
public sealed class VibrationPresetSettings
{
    public HapticType HapticType;
    public List<Point> Ios = [new()], Android = [new()];
    public float AndroidAmplitudeMultiplier = 1;
    public bool PlayAsCustom;

    /// <summary>How strong the vibration is at a moment.</summary>
    [Authored]
    public sealed class Point
    {
        public float Time;                 // seconds
        public float Amplitude = 0.471f;   // from 0 to 1
    }
}

/// <summary>Writes a vibration as the text that devices read.</summary>
public static class HapticPatternBuilder
{
    const string Placeholder = "{amplitude-envelope}";

    /// <param name="template">The text, with "{amplitude-envelope}" where the strengths belong.</param>
    public static string BuildEnvelope(VibrationPresetSettings settings, string? template, NumberFormatInfo format)
    {
        if (template == null)
            return "";
        var (points, factor) = OperatingSystem.IsAndroid() ? (settings.Android, settings.AndroidAmplitudeMultiplier) : (settings.Ios, 1);
        return template.Replace(Placeholder, string.Join(",", points.Select(Write)));

        string Write(VibrationPresetSettings.Point point)
        {
            var strength = Math.Clamp(point.Amplitude * factor, 0, 1);
            return $"{{ \"time\":{point.Time.ToString("G", format)},\"amplitude\":{strength.ToString("G", format)}}}";
        }
    }
}
