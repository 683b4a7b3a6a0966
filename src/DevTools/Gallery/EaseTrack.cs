using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: runs from one end to the other and back, as one kind of movement does it.</summary>
public sealed class EaseTrack : Behaviour
{
    const float Seconds = 1.2f, Rest = 0.5f;

    [Authored] Ease _ease = Ease.Linear;
    [Authored] RectTransform? _runner = null;
    [Authored] Text? _name = null;

    protected override void OnWake()
    {
        if (_name != null)
            _name.Content = _ease.ToString();
    }

    protected override void OnEnable() => new Sequence().Append(Move(0, 1)).AppendPause(Rest).Append(Move(1, 0)).AppendPause(Rest)
        .SetLoops(Tween.Endless).SetUnscaled().SetTarget(this);

    protected override void OnDisable() => Tween.Kill(this);

    Tween Move(float from, float to) =>
        Tween.Float(from, to, Seconds, at => _runner!.AnchorMin = _runner.AnchorMax = new(at, 0.5f)).SetEase(_ease);
}
