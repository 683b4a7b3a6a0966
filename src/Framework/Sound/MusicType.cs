namespace SVCore;

public enum MusicType
{
    Silence = 0,
    Menu = 1,
    Level = 2,
}
