namespace Game.Equipment;

/// <summary>Which of the buffets.</summary>
public enum BuffetKind
{
    Buffet1 = 0,
    Buffet2 = 1,
    Buffet3 = 2,
}
