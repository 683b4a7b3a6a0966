using Game.Config;

namespace Game.Equipment;

/// <summary>Tells from the code of an item what sort of thing it is.</summary>
public static class ItemCodeRanges
{
    public static bool IsFood(this ItemCode code) => code is >= ItemCode.Food1 and <= ItemCode.Food9;

    public static bool IsDrink(this ItemCode code) => code is >= ItemCode.Drink1 and <= ItemCode.Drink5;

    public static bool IsIngredient(this ItemCode code) => code is >= ItemCode.Ingredient1 and <= ItemCode.Ingredient5;
}
