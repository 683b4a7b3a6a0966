using System.Linq;
using Game.Config;

namespace Game.Clients;

/// <summary>An order of a guest: items that he wants to be brought together.</summary>
public sealed class OrderWishStep(IReadOnlyList<BaseItemConfig> items, int orderIndex, int orderCount) : WishStep(isAuxiliary: false)
{
    string? _debugName;

    /// <summary>Items that have not been brought yet.</summary>
    public List<BaseItemConfig> RemainingItems { get; } = [.. items];

    /// <summary>Which of the guest's orders this is, from 0.</summary>
    public int OrderIndex { get; } = orderIndex;

    public int OrderCount { get; } = orderCount;

    public IReadOnlyList<BaseItemConfig> Items { get; } = [.. items];

    public bool IsFirstOrder => OrderIndex == 0;

    public bool IsLastOrder => OrderIndex >= OrderCount - 1;

    public bool IsComplete => RemainingItems.Count == 0;

    public override float SuccessRate => IsComplete ? 1 : 1 - RemainingItems.Count / (float)Items.Count;

    /// <summary>Names of the first two items.</summary>
    public override string DebugName => _debugName ??= string.Join(" + ", Items.Take(2).Select(static item => item.Name));

    /// <summary>Takes an item that is brought. False when the guest does not want it, or not any more.</summary>
    public bool TryDeliverItem(BaseItemConfig item) => RemainingItems.Remove(item);
}
