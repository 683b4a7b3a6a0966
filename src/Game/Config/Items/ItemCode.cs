using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>
/// Everything that can be carried, ordered or eaten. Each restaurant says what its first food or its second drink is.
/// </summary>
[JsonConverter(typeof(SafeEnumConverter))]
public enum ItemCode
{
    Unknown = 0,

    Cleaner = 30,
    PreDish = 31,
    Fuel = 32,

    Food1 = 50,
    Food2 = 51,
    Food3 = 52,
    Food4 = 53,
    Food5 = 54,
    Food6 = 55,
    Food7 = 56,
    Food8 = 57,
    Food9 = 58,

    Drink1 = 100,
    Drink2 = 101,
    Drink3 = 102,
    Drink4 = 103,
    Drink5 = 104,

    Ingredient1 = 200,
    Ingredient2 = 201,
    Ingredient3 = 202,
    Ingredient4 = 203,
    Ingredient5 = 204,

    Snack1 = 500,
    Snack2 = 501,
    Snack3 = 502,
    Snack4 = 503,
    Snack5 = 504,
    Snack6 = 505,
    Snack7 = 506,
    Snack8 = 507,
    Snack9 = 508,

    /// <summary>The dish of a boost, which every guest takes for the one that he has ordered.</summary>
    Universal = 999,
}
