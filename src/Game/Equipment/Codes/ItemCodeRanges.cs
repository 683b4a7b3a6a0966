using Game.Config;

namespace Game.Equipment;

/// <summary>What sort of thing an item is, read from its code.</summary>
public static class ItemCodeRanges
{
    public static bool IsFood(this ItemCode code) => code is >= ItemCode.Food1 and <= ItemCode.Food9;

    public static bool IsDrink(this ItemCode code) => code is >= ItemCode.Drink1 and <= ItemCode.Drink5;

    public static bool IsIngredient(this ItemCode code) => code is >= ItemCode.Ingredient1 and <= ItemCode.Ingredient5;
}
