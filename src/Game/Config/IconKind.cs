namespace Game.Config;

/// <summary>The small signs that stand beside numbers all over the game.</summary>
public enum IconKind
{
    None = 0,
    Coin = 1,
    Like = 2,
    Smile = 3,
    Lock = 4,
    Trash = 5,
    Heart = 6,
    Ad = 7,
    Diamond = 9,
    Guests = 10,
    Pause = 11,
    Ok = 12,
    Check = 13,
    Medal = 14,
    Bucks = 15,
    Patience = 16,
}
