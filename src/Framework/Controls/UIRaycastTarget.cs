using Engine;

namespace SVCore;

/// <summary>An area that the pointer can touch although nothing is there to be seen.</summary>
public sealed class UIRaycastTarget : Graphic
{
    protected override void BuildMesh(GraphicMesh mesh) { }
}
