namespace Game.Tutorial;

/// <summary>Where on the screen somebody speaks.</summary>
public enum ScreenPointEnum
{
    CenterTop = 0,
    LeftTop = 1,
    RightTop = 2,
    Left = 3,
    Center = 4,
    Right = 5,
    LeftBottom = 6,
    CenterBottom = 7,
    RightBottom = 8,
}
