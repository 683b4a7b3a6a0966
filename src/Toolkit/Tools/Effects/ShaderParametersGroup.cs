using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Gives its renderers the values of the <see cref="ShaderFloatParameter"/>s on and below it, once each time that
/// it is enabled. Whoever changes the values enables it again.
/// </summary>
public sealed class ShaderParametersGroup : Behaviour
{
    [Authored] Renderer[] _renderers = [];
    List<ShaderFloatParameter> _floats = [];

    protected override void OnWake() => _floats = GetAllInChildren<ShaderFloatParameter>();

    protected override void OnLateUpdate()
    {
        Enabled = false;
        foreach (var renderer in _renderers)
        {
            foreach (var parameter in _floats)
                renderer.SetFloat(parameter.Name, parameter.ParamValue);
        }
    }
}
