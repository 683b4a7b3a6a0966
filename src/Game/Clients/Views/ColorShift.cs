using Engine;

namespace Game.Clients;

/// <summary>How the colours of something change while it is frozen.</summary>
[Authored]
public sealed class ColorShift
{
    public static readonly ColorShift None = new();

    [Authored] Color _tint = Color.White;
    [Authored] float _saturation = 1, _lightness = 1;

    public Color Tint => _tint;

    public float Saturation => _saturation;

    public float Lightness => _lightness;
}
