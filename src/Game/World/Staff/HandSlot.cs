namespace Game.World;

public enum HandSlot
{
    Left = 0,
    Right = 1,
}
