using Engine;

namespace Binding;

/// <summary>Gives its graphic one of two materials.</summary>
public class GraphicMaterialBoolBinding : BoolBinding
{
    public Material? MaterialOnTrue;
    public Material? MaterialOnFalse;

    Graphic? _graphic;

    protected override void OnWake()
    {
        _graphic = Get<Graphic>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (_graphic != null)
            _graphic.Material = BoolValue ? MaterialOnTrue : MaterialOnFalse;
    }
}
