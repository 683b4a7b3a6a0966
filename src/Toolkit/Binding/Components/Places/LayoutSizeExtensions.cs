using Engine;

namespace Binding;

static class LayoutSizeExtensions
{
    /// <summary>Sets the size, and asks the layout for it where the object asks for one already.</summary>
    public static void SetSizeWithLayout(this RectTransform area, Vector2 size)
    {
        area.SizeDelta = size;
        if (area.Get<LayoutElement>() is not { } element)
            return;
        if (element.PreferredWidth >= 0)
            element.PreferredWidth = size.X;
        if (element.PreferredHeight >= 0)
            element.PreferredHeight = size.Y;
    }
}
