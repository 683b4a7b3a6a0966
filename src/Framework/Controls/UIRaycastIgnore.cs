using Engine;

namespace SVCore;

/// <summary>What is drawn here and below is only to be seen: every pointer goes through it.</summary>
public sealed class UIRaycastIgnore : Behaviour, IRaycastFilter
{
    bool IRaycastFilter.IsRaycastLocationValid(Vector2 screenPosition, Camera? camera) => false;
}
