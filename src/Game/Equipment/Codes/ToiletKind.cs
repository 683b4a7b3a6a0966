namespace Game.Equipment;

/// <summary>Which of the toilets.</summary>
public enum ToiletKind
{
    Toilet1 = 0,
    Toilet2 = 1,
}
