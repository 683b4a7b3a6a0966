using Engine;

namespace Game.Equipment;

/// <summary>Equipment that knows where a lesson points at it.</summary>
public interface IHintPointSource
{
    /// <summary>Finds the point for the lesson. There is none while nothing is to be seen.</summary>
    Transform? GetHintPoint();
}
