namespace Engine;

/// <summary>A second rim around the letters of the text on its object, such as the glow of a counter while it counts.</summary>
public sealed class OutlineEffect : Behaviour
{
    [Authored] Color _color = Color.Clear;
    [Authored] float _width = 0.3f;

    public Color Color { get => _color; set => _color = value; }

    /// <summary>How much wider than the text's own outline the pen is, as a part of the letters' size.</summary>
    public float Width { get => _width; set => _width = Math.Max(0, value); }

    protected internal override void OnEnable() => SetOn(this);

    protected internal override void OnDisable() => SetOn(null);

    void SetOn(OutlineEffect? effect)
    {
        if (Get<Text>() is { } text)
            text.OutlineEffect = effect;
    }
}
