using Engine;

namespace Varnholt.Tools;

/// <summary>Reads and sets the size of a rectangle of the interface as it is now, whatever its anchors.</summary>
public static class RectTransformExtensions
{
    public static float GetWidth(this RectTransform rectangle) => rectangle.Rect.Width;

    public static float GetHeight(this RectTransform rectangle) => rectangle.Rect.Height;

    public static Vector2 GetSize(this RectTransform rectangle) => rectangle.Rect.Size;

    /// <summary>Sets the size; the rectangle grows or shrinks around its pivot.</summary>
    public static void SetSize(this RectTransform rectangle, Vector2 size) => rectangle.SetSize(size);

    public static void SetWidth(this RectTransform rectangle, float width) => rectangle.SetWidth(width);

    public static void SetHeight(this RectTransform rectangle, float height) => rectangle.SetHeight(height);

    /// <summary>Lays out the nearest rectangle with a wish for room, this one or one above it, at once.</summary>
    public static void RebuildNearestLayout(this RectTransform rectangle)
    {
        if (rectangle.GetInParents<ILayoutElement>() is Behaviour { Transform: RectTransform area })
            LayoutRebuild.Now(area);
    }
}
