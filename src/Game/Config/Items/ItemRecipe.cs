using Engine;

namespace Game.Config;

/// <summary>Two items that together become another one.</summary>
[Authored]
public sealed class ItemRecipe
{
    public LevelSelector ResultLevelSelector;
    public bool OrderIsImportant;
    public BaseItemConfig? FirstComponent;
    public BaseItemConfig? SecondComponent;

    public bool IsEmpty => FirstComponent == null && SecondComponent == null;

    public ItemCode FirstComponentCode => FirstComponent?.Code ?? ItemCode.Unknown;

    public ItemCode SecondComponentCode => SecondComponent?.Code ?? ItemCode.Unknown;

    /// <summary>The items that the recipe needs.</summary>
    public IEnumerable<BaseItemConfig> Components
    {
        get
        {
            if (FirstComponent == null)
                yield break;
            yield return FirstComponent;
            if (SecondComponent != null)
                yield return SecondComponent;
        }
    }

    /// <summary>The level of the finished dish, which follows from the levels of its components; -1 when none of them has one.</summary>
    public int ResultLevel
    {
        get
        {
            var first = OrderableItemIndex(FirstComponent);
            var second = OrderableItemIndex(SecondComponent);
            if (first == -1)
                return second;
            if (second == -1)
                return first;
            return ResultLevelSelector switch
            {
                LevelSelector.Max => Math.Max(first, second),
                LevelSelector.Min => Math.Min(first, second),
                LevelSelector.Avg => (int)Math.Round((first + second) / 2.0, MidpointRounding.ToEven),
                LevelSelector.OnlyFirst => first,
                LevelSelector.OnlySecond => second,
                _ => throw new InvalidOperationException($"A recipe cannot choose its level by {ResultLevelSelector}."),
            };
        }
    }

    public bool Matches(BaseItemConfig a, BaseItemConfig b) =>
        IsMadeOf(a, b) || (!OrderIsImportant && IsMadeOf(b, a));

    bool IsMadeOf(BaseItemConfig first, BaseItemConfig second) => FirstComponent?.Id == first.Id && SecondComponent?.Id == second.Id;

    static int OrderableItemIndex(BaseItemConfig? item) => (item as OrderableItemConfig)?.ActiveLevel ?? -1;
}
