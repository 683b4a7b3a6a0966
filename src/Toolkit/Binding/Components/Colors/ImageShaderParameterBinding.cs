using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Sets one value of its image's material. The image gets a material of its own, so no other changes with it.</summary>
[Requires(typeof(Image))]
public class ImageShaderParameterBinding : BaseBinding<IProperty>
{
    /// <summary>The name of the value, such as "_Saturation".</summary>
    public string Parameter = "";

    Material _material = null!;

    protected override void OnWake()
    {
        _material = Get<Image>()!.TakeOwnMaterial();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (Property is FloatProperty number)
            _material.SetFloat(Parameter, number.Value);
    }
}
