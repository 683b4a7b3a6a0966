using Engine;

namespace Game.Equipment;

/// <summary>Something that says itself where a lesson points at it.</summary>
public interface IHintPointSource
{
    /// <summary>None while there is nothing to point at.</summary>
    Transform? GetHintPoint();
}
