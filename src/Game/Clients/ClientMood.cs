namespace Game.Clients;

public enum ClientMood
{
    Sad = -1,
    Neutral = 0,
    Happy = 1,
}
