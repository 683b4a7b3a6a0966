using Engine;

namespace Binding;

/// <summary>Gives its picture the material of the property.</summary>
public class RawImageMaterialBinding : GraphicBinding<MaterialProperty>
{
    protected override void Show(Graphic graphic, MaterialProperty property) => graphic.Material = property.Value;
}
