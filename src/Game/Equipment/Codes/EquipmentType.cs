namespace Game.Equipment;

/// <summary>
/// The code of a piece of equipment, by which its configuration and its place in the restaurant find each other.
/// A machine has the number of the item that it makes.
/// </summary>
public enum EquipmentType
{
    Unknown = 0,

    ReceptionInOut = 1,
    ReceptionIn = 2,
    ReceptionOut = 3,
    Stall1 = 4,
    Stall2 = 5,
    Stall3 = 6,
    Vending1 = 7,
    Vending2 = 8,
    Vending3 = 9,
    Photo1 = 10,
    Photo2 = 11,
    Photo3 = 12,
    Toilet1 = 13,
    Toilet2 = 14,

    TableSingle1 = 20,
    TableSingle2 = 21,
    TableSingle3 = 22,
    TableSingle4 = 23,
    TableSingle5 = 24,
    TableDouble1 = 25,
    TableDouble2 = 26,
    TableDouble3 = 27,
    TableDouble4 = 28,
    TableDouble5 = 29,

    CleanerStorage = 30,
    PreDishMachine = 31,
    FuelStorage = 32,
    Heater = 33,
    Buffet1 = 34,
    Buffet2 = 35,
    Buffet3 = 36,

    Food1Machine = 50,
    Food2Machine = 51,
    Food3Machine = 52,
    Food4Machine = 53,
    Food5Machine = 54,
    Food6Machine = 55,
    Food7Machine = 56,
    Food8Machine = 57,
    Food9Machine = 58,

    Drink1Machine = 100,
    Drink2Machine = 101,
    Drink3Machine = 102,
    Drink4Machine = 103,
    Drink5Machine = 104,

    Ingredient1Machine = 200,
    Ingredient2Machine = 201,
    Ingredient3Machine = 202,
    Ingredient4Machine = 203,
    Ingredient5Machine = 204,

    Snack1Machine = 500,
    Snack2Machine = 501,
    Snack3Machine = 502,
    Snack4Machine = 503,
    Snack5Machine = 504,
    Snack6Machine = 505,
    Snack7Machine = 506,
    Snack8Machine = 507,
    Snack9Machine = 508,
}
