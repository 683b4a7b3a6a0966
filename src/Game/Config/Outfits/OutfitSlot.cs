namespace Game.Config;

/// <summary>Where something is worn. What is worn as skin decides its colour.</summary>
public enum OutfitSlot
{
    Unknown = 0,
    Skin = 1,
    Shirt = 2,
    Pants = 3,
    Apron = 4,
    Hair = 5,
    Makeup = 6,
    Moustache = 7,
    Beard = 8,
    Earring = 9,
    Glasses = 10,
}
