using System.Globalization;
using System.Text;
using Engine;

namespace Varnholt.Tools;

public static partial class DebugPanel
{
    /// <summary>A number that shows its changes in colour, beside what it was at certain events.</summary>
    public sealed class CounterMessage(string key, string name, Category category) : IMessage
    {
        const double SecondsOfNews = 5;

        int m_count;
        int m_diff;
        float m_diffColorTimer;
        double m_ttl;

        public string Key { get; } = key;

        public string Name { get; } = name;

        public Category Category { get; } = category;

        /// <summary>The count at each event.</summary>
        public SortedDictionary<string, int> Snapshots { get; } = new(StringComparer.Ordinal);

        public int Count
        {
            get => m_count;
            set
            {
                if (m_count != 0 && value != m_count)
                {
                    m_diffColorTimer = 1;
                    m_diff = value - m_count;
                }
                m_count = value;
                Snapshots[Category.Now] = value;
            }
        }

        /// <summary>The last change, for as long as it is shown in colour.</summary>
        public int Change => m_diffColorTimer > 0 ? m_diff : 0;

        /// <summary>Whether the counter is shown. One that is as it was at every event is no news and fades out.</summary>
        public bool IsVisible
        {
            get
            {
                if (Snapshots.Count <= 1)
                {
                    m_ttl = Time.Now + 1;
                    return true;
                }
                foreach (int then in Snapshots.Values)
                {
                    if (then == m_count)
                        continue;
                    m_ttl = Time.Now + SecondsOfNews;
                    return true;
                }
                return Time.Now < m_ttl;
            }
        }

        public void Draw(DrawContext context, Rect area, LabelStyle nameStyle, LabelStyle valueStyle, bool forced)
        {
            var usual = nameStyle.TextColor;
            var color = usual;
            if (m_diffColorTimer > 0)
            {
                m_diffColorTimer -= Time.Delta;
                color = m_diff < 0 ? Color.Red : Color.Green;
            }
            if (!forced)
                color = color.WithAlpha((float)Math.Clamp(m_ttl - Time.Now, 0, 1));

            nameStyle.TextColor = color;
            nameStyle.Draw(context, $"{GetSnapshotsString()}| {Name}", area);
            nameStyle.TextColor = usual.WithAlpha(1);
        }

        /// <summary>Writes the columns under <see cref="Category.GetTitle"/>.</summary>
        public string GetSnapshotsString()
        {
            var text = new StringBuilder();
            bool toTheRight = true;
            foreach (string name in Category.GlobalEvents)
            {
                string value = Snapshots.TryGetValue(name, out int then) ? then.ToString(CultureInfo.InvariantCulture) : "-";
                int width = Category.CharMap.GetValueOrDefault(name, 1) - 1;
                text.Append('|').Append(toTheRight ? value.PadLeft(width) : value.PadRight(width));
                toTheRight = !toTheRight;
            }
            return text.ToString();
        }
    }
}
