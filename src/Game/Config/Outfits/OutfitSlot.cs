namespace Game.Config;

/// <summary>The part of the body where a piece is worn. The piece in the slot "Skin" decides the colour of the skin.</summary>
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
