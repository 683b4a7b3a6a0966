using Engine;

namespace Binding;

/// <summary>Gives its graphic one of two materials.</summary>
public class GraphicMaterialBoolBinding : BoolBinding
{
    public Material? MaterialOnTrue;
    public Material? MaterialOnFalse;

    protected override void OnValueUpdated(bool instant)
    {
        Get<Graphic>()?.Material = BoolValue ? MaterialOnTrue : MaterialOnFalse;
    }
}
