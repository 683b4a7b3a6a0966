using Engine;

namespace Varnholt.Tools;

/// <summary>A value for the renderers of the <see cref="ShaderParametersGroup"/> above it. The name of its object says which.</summary>
public sealed class ShaderFloatParameter : Behaviour
{
    [Authored] public float ParamValue;
}
