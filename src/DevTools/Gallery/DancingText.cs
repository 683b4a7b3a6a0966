using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: the letters of the text beside it dance, each a little after the one before.</summary>
[Requires(typeof(Text))]
public sealed class DancingText : Behaviour
{
    const float Height = 0.22f, Speed = 5, Delay = 0.45f;   // a part of the font's size; radians a second and a letter

    Text _text = null!;
    Vector2[] _places = [];

    protected override void OnWake()
    {
        _text = Get<Text>()!;
        _text.Rendering += Remember;
    }

    protected override void OnDestroy() => _text.Rendering -= Remember;

    void Remember(Text text) => _places = text.Vertices.ToArray();

    protected override void OnLateUpdate()
    {
        var corners = _text.Vertices;
        if (corners.Length != _places.Length)
            return;
        for (var i = 0; i < corners.Length; i++)
        {
            var beat = MathF.Sin((float)Time.UnscaledNow * Speed - i / 4 * Delay);
            corners[i] = _places[i] + new Vector2(0, beat * Height * _text.UsedSize);
        }
        _text.ApplyVertices();
    }
}
