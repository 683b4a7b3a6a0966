namespace Game.Equipment;

/// <summary>The toilets that there are.</summary>
public enum ToiletKind
{
    Toilet1 = 0,
    Toilet2 = 1,
}
