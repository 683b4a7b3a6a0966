using Engine;

namespace Varnholt.Tools;

public static partial class DebugPanel
{
    /// <summary>One entry of the panel.</summary>
    public interface IMessage
    {
        string Key { get; }

        Category Category { get; }

        bool IsVisible { get; }

        /// <param name="forced">The line is shown whether or not it is news.</param>
        void Draw(DrawContext context, Rect area, LabelStyle nameStyle, LabelStyle valueStyle, bool forced);
    }
}
