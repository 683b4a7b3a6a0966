namespace Engine;

public enum StopMode
{
    AllowFadeout = 0,
    Immediate = 1,
}
