using System.Diagnostics.CodeAnalysis;

namespace Game.Config;

/// <summary>All items of one restaurant. When several have the same code, the last one counts.</summary>
public sealed class ItemsDB : ScriptableDatabase<BaseItemConfig>
{
    readonly Dictionary<ItemCode, BaseItemConfig> _byCode = [];
    readonly Dictionary<Type, BaseItemConfig> _byClass = [];

    public bool TryGet(ItemCode code, [NotNullWhen(true)] out BaseItemConfig? item)
    {
        item = code == ItemCode.Unknown ? null : _byCode.GetValueOrDefault(code);
        return item != null;
    }

    public BaseItemConfig? Get(ItemCode code) => TryGet(code, out var item) ? item : null;

    /// <summary>The item with a code. Without a code, the item of that class, such as the one thing to clean with.</summary>
    public T? Get<T>(ItemCode? code = null) where T : BaseItemConfig =>
        (code is { } known ? Get(known) : _byClass.GetValueOrDefault(typeof(T))) as T;

    /// <summary>Finds the dish that is made of two items.</summary>
    public bool TryFindComposite(BaseItemConfig a, BaseItemConfig b, [NotNullWhen(true)] out BaseItemConfig? composite)
    {
        foreach (var item in DB)
        {
            if (item is not CompositeOrderableItemConfig candidate)
                continue;
            foreach (var recipe in candidate.AllRecipes)
            {
                if (!recipe.Matches(a, b))
                    continue;
                composite = candidate;
                return true;
            }
        }
        composite = null;
        return false;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        foreach (var item in DB)
        {
            _byCode[item.Code] = item;
            _byClass[item.GetType()] = item;
        }
    }
}
