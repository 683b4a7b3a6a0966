using Engine;

namespace Varnholt.Tools;

/// <summary>Measures lengths on the real screen.</summary>
public static class DisplayTools
{
    public const float MeterToInches = 39.37008f;
    public const float InchToMeters = 0.0254f;

    /// <summary>The density of screens that do not know their own.</summary>
    public static float DefaultDPI { get; set; } = 96;

    public static float ConvertMillimetersToPixels(float millimeters) => MetersToInches(millimeters / 1000) * Screen.Dpi;

    public static float MetersToInches(float meters) => meters * MeterToInches;

    public static float InchesToMeters(float inches) => inches * InchToMeters;
}
