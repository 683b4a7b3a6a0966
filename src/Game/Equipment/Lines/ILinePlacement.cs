using SVCore;

namespace Game.Equipment;

/// <summary>A placement before which guests stand in line.</summary>
public interface ILinePlacement : IPlacement
{
    NamedEvent OnClick { get; }

    /// <summary>Finds where a guest stands at a distance from the start of the line.</summary>
    PlacementSlotPoint GetLineCoordinates(float distance);

    void PlayClickAnimation();
}
