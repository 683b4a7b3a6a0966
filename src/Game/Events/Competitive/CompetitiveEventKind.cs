namespace Game.Events;

/// <summary>What an event counts.</summary>
public enum CompetitiveEventKind
{
    Unknown = 0,
    Victories = 1,
    Likes = 2,
    Smiles = 3,
    Plates = 4,
}
