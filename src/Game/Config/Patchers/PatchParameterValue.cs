namespace Game.Config;

/// <summary>A parameter of equipment with its value.</summary>
public readonly record struct PatchParameterValue(EquipmentParameter Parameter, double Value)
{
    public PatchParameterValue(EquipmentParameter parameter, bool value) : this(parameter, value ? 1.0 : 0.0) { }
}
