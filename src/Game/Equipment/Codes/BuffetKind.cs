namespace Game.Equipment;

/// <summary>The buffets that there are.</summary>
public enum BuffetKind
{
    Buffet1 = 0,
    Buffet2 = 1,
    Buffet3 = 2,
}
