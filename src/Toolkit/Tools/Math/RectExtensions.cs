using Engine;

namespace Varnholt.Tools;

/// <summary>Makes rectangles of whole numbers. Size and corner are rounded each by itself.</summary>
public static class RectExtensions
{
    public static RectInt RoundToInt(this Rect rect) =>
        new(rect.X.RoundToInt(), rect.Y.RoundToInt(), rect.Width.RoundToInt(), rect.Height.RoundToInt());

    public static RectInt FloorToInt(this Rect rect) =>
        new(rect.X.FloorToInt(), rect.Y.FloorToInt(), rect.Width.FloorToInt(), rect.Height.FloorToInt());

    public static RectInt CeilToInt(this Rect rect) =>
        new(rect.X.CeilToInt(), rect.Y.CeilToInt(), rect.Width.CeilToInt(), rect.Height.CeilToInt());
}
