using Engine;
using Varnholt.Tools;

namespace Binding;

public enum ShaderParameterType
{
    Float = 0,
    Int = 1,
}

/// <summary>Sets one value of its image's material to one of two. The image gets a material of its own.</summary>
[Requires(typeof(Image))]
public class ImageShaderParameterBoolBinding : BoolBinding
{
    /// <summary>The name of the value, such as "_Saturation".</summary>
    public string Parameter = "";

    public ShaderParameterType Type;
    public ConvertableString TrueValue;
    public ConvertableString FalseValue;

    Image _image = null!;
    Material _material = null!;

    protected override void OnWake()
    {
        _image = Get<Image>()!;
        _material = _image.TakeOwnMaterial();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        var value = BoolValue ? TrueValue : FalseValue;
        _image.Enabled = _image.Sprite != null;
        if (Type == ShaderParameterType.Int)
            _material.SetFloat(Parameter, (int)value);
        else if (Type == ShaderParameterType.Float)
            _material.SetFloat(Parameter, value);
    }
}
