using Engine;

namespace Varnholt.Tools;

/// <summary>Lengths on the real screen.</summary>
public static class DisplayTools
{
    public const float MeterToInches = 39.37008f;
    public const float InchToMeters = 0.0254f;

    /// <summary>For screens that do not know their own density.</summary>
    public static float DefaultDPI { get; set; } = 96;

    public static float ConvertMillimetersToPixels(float millimeters) => MetersToInches(millimeters / 1000) * Screen.Dpi;

    public static float MetersToInches(float meters) => meters * MeterToInches;

    public static float InchesToMeters(float inches) => inches * InchToMeters;
}
