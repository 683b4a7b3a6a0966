using Engine;

namespace Binding;

static class MaterialExtensions
{
    /// <summary>From now on the graphic shares its material with nobody.</summary>
    public static Material TakeOwnMaterial(this Graphic graphic) => graphic.Material = graphic.Material?.Copy() ?? new Material();
}
