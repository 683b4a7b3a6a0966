namespace Game.World;

/// <summary>The moments of a level that can be heard.</summary>
public enum RestaurantSoundCue
{
    CoinsIncome = 0,
    LikesIncome = 1,
    SmileIncome = 2,
    ReceptionTableSelectRequest = 3,
    WaiterBubble = 4,
    WishBubbleShow = 5,
    WishBubbleHide = 6,
    Payment = 7,
    LevelWin = 9,
    LevelLoose = 10,
    BeforeLevelWin = 11,
    BeforeLevelLoose = 12,
    TakeItem = 20,
}
