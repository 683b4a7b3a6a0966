namespace Engine;

/// <summary>A drawable with a look of its own: a colour, and values by name that change nobody else's look.</summary>
public abstract class Renderer : Drawable
{
    [Authored] Color _color = Color.White;
    [Authored] float _saturation = 1, _lightness = 1;
    Dictionary<string, float>? _values;

    public Color Color { get => _color; set => _color = value; }

    /// <summary>How colourful it is: 0 is grey, 1 as painted. Also the value "_Saturation".</summary>
    public float Saturation { get => _saturation; set => _saturation = value; }

    /// <summary>How bright it is: 0 is black, 1 as painted, 2 white. Also the value "_Lightness".</summary>
    public float Lightness { get => _lightness; set => _lightness = value; }

    /// <summary>Sets a value by name. Names that this kind of picture does not know are kept and do nothing.</summary>
    public void SetFloat(string name, float value)
    {
        switch (name)
        {
            case "_Saturation":
                _saturation = value;
                break;
            case "_Lightness":
                _lightness = value;
                break;
            default:
                (_values ??= [])[name] = value;
                break;
        }
    }

    public float GetFloat(string name) => name switch
    {
        "_Saturation" => _saturation,
        "_Lightness" => _lightness,
        _ => _values?.GetValueOrDefault(name) ?? 0,
    };

    protected internal sealed override void Draw(DrawContext context)
    {
        context.Shade(_saturation, _lightness);
        context.Transform(Transform.World);
        DrawSelf(context);
    }

    /// <summary>Draws in the object's own space, with <see cref="Color"/> not yet applied.</summary>
    protected abstract void DrawSelf(DrawContext context);
}
