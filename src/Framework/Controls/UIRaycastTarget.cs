using Engine;

namespace SVCore;

/// <summary>An invisible area that the pointer can touch.</summary>
public sealed class UIRaycastTarget : Graphic
{
    protected override void BuildMesh(GraphicMesh mesh) { }
}
