using Engine;

namespace Binding;

static class MaterialExtensions
{
    /// <summary>Gives the graphic a material that it shares with nobody.</summary>
    public static Material TakeOwnMaterial(this Graphic graphic) => graphic.Material = graphic.Material?.Copy() ?? new Material();
}
