using Varnholt.Tools;

namespace Binding;

/// <summary>
/// What a view does when its list changes: see <see cref="IListProperty{T}.Follow"/>. It names only the changes that it wants to hear of.
/// </summary>
public sealed class ListFollower
{
    public Action<BaseListElementData>? Added { get; init; }
    public Action<int, BaseListElementData>? Inserted { get; init; }
    public Action<int>? Removed { get; init; }
    public Action<int, BaseListElementData>? Changed { get; init; }
    public Action<int, int>? Moved { get; init; }
    public Action? Reordered { get; init; }
    public Action? Cleared { get; init; }
    public Action<int, float, EaseType>? ScrolledTo { get; init; }
}
