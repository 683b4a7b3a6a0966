using Engine;

namespace Varnholt.Tools;

public static partial class DebugPanel
{
    /// <summary>An entry of the panel.</summary>
    public interface IMessage
    {
        string Key { get; }

        Category Category { get; }

        bool IsVisible { get; }

        /// <param name="forced">Whether the line is shown even when it is no news.</param>
        void Draw(DrawContext context, Rect area, LabelStyle nameStyle, LabelStyle valueStyle, bool forced);
    }
}
