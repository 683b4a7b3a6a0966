using Engine;

namespace SVCore;

/// <summary>Lets the pointer go through this object and everything below it.</summary>
public sealed class UIRaycastIgnore : Behaviour, IRaycastFilter
{
    bool IRaycastFilter.IsRaycastLocationValid(Vector2 screenPosition, Camera? camera) => false;
}
