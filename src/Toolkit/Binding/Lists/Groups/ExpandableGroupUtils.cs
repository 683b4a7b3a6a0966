using Engine;

namespace Binding;

/// <summary>Measures rows of groups of which one is open and the others are as narrow as they can be.</summary>
public static class ExpandableGroupUtils
{
    public interface IExpandableGroup
    {
        float ExpandedWidth { get; }

        /// <summary>Whether the group opens and closes without an animation.</summary>
        bool Instant { get; set; }
    }

    /// <summary>The width that is left for the open group.</summary>
    /// <param name="groupsTransform">The parent of the groups, with a horizontal layout and the list that shows them.</param>
    public static float GetExpandedWidth(RectTransform groupsTransform, int groupsCount)
    {
        var layout = groupsTransform.Get<HorizontalLayout>()!;
        var template = groupsTransform.Get<ListBinding>()!.GetElementPrefab(null)!;
        float collapsedWidth = template.Get<LayoutElement>()!.MinWidth;
        return groupsTransform.Rect.Width - layout.Padding.Horizontal
            - Math.Max(0, (groupsCount - 1) * (layout.Spacing + collapsedWidth));
    }
}
