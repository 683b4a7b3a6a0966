using System.Text;
using Engine;

namespace Varnholt.Tools;

public static partial class DebugPanel
{
    /// <summary>Lines that belong together, and the events at which their counters were remembered.</summary>
    public sealed class Category
    {
        internal const string Now = "Now";

        const int NarrowestColumn = 4;

        /// <summary>The names of the columns.</summary>
        public SortedSet<string> GlobalEvents { get; } = new(StringComparer.Ordinal) { Now };

        /// <summary>The width of each column in characters.</summary>
        public Dictionary<string, int> CharMap { get; } = [];

        public string Name { get; set; } = DefaultCategory;

        public bool Expanded { get; set; }

        public bool IsActive => DebugPanel.IsActive && Expanded;

        public bool HaveTitle => GlobalEvents.Count > 0;

        /// <summary>Draws the names of the columns; the result is their length in characters.</summary>
        public int PrintTitle(DrawContext context, Rect area, LabelStyle style)
        {
            string title = GetTitle();
            style.Draw(context, title, area);
            return title.Length;
        }

        /// <summary>Writes the names of the columns. It also measures them for the counters below.</summary>
        public string GetTitle()
        {
            CharMap.Clear();
            var title = new StringBuilder();
            foreach (string name in GlobalEvents)
            {
                int start = title.Length;
                title.Append('|').Append(name.PadLeft(NarrowestColumn));
                CharMap[name] = title.Length - start;
            }
            return title.ToString();
        }

        public void ClearMessages() => RemoveMessages(Name);

        /// <summary>Forgets all events but the present.</summary>
        public void Clear()
        {
            GlobalEvents.Clear();
            GlobalEvents.Add(Now);
        }
    }
}
