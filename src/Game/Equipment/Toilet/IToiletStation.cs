namespace Game.Equipment;

/// <summary>The toilet as lessons and boosts use it.</summary>
public interface IToiletStation
{
    /// <summary>None where there is no toilet.</summary>
    ToiletViewPlacement? Placement { get; }

    bool IsActive { get; }

    /// <summary>Nobody goes in until the waiter has cleaned it.</summary>
    bool IsDirty { get; }

    bool IsCleaning { get; }

    /// <summary>Somebody is inside, if only to clean.</summary>
    bool IsBusy { get; }
}
