namespace Game.World;

/// <summary>The dishes with which an agent is seen on his way. The figure that shows them has skins of the same names.</summary>
public enum DishKind
{
    Default = 0,
    Candy = 1,
    Juice = 2,
    Salad_1 = 3,
    Salad_2 = 4,
    Sandvich_1 = 5,
    Sandvich_2 = 6,
    Sandvich_3 = 7,
    Stew_1 = 8,
    Stew_2 = 9,
    Susi_1 = 10,
    Susi_2 = 11,
}
