using Engine;

namespace Varnholt.Tools;

public static partial class DebugPanel
{
    /// <summary>A name and a text beside it.</summary>
    public sealed class Message(string key, string name, Category category) : IMessage
    {
        public string Key { get; } = key;

        public string Name { get; } = name;

        public Category Category { get; } = category;

        public string Text { get; set; } = "";

        /// <summary>The width in pixels of the column with the name.</summary>
        public int Width { get; set; } = 240;

        public bool IsVisible => true;

        public void Draw(DrawContext context, Rect area, LabelStyle nameStyle, LabelStyle valueStyle, bool forced)
        {
            nameStyle.Draw(context, Name, area with { Width = Width });
            valueStyle.Draw(context, Text, area with { X = area.X + Width, Width = area.Width - Width });
        }
    }
}
