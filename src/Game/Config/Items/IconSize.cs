namespace Game.Config;

public enum IconSize
{
    Small = 0,
    Large = 1,
}
