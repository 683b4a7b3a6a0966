namespace Game.Equipment;

/// <summary>The toilet as lessons and boosts use it.</summary>
public interface IToiletStation
{
    /// <summary>The place of the toilet; none where there is no toilet.</summary>
    ToiletViewPlacement? Placement { get; }

    bool IsActive { get; }

    /// <summary>True while the toilet has to be cleaned before anybody goes in.</summary>
    bool IsDirty { get; }

    bool IsCleaning { get; }

    /// <summary>True while somebody is inside, if only to clean.</summary>
    bool IsBusy { get; }
}
