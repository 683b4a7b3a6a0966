namespace Engine;

/// <summary>What a <see cref="TweenAnimation"/> changes.</summary>
public enum TweenKind
{
    Scale,

    /// <summary>The place within the parent; in the interface the one relative to the anchors.</summary>
    Move,

    /// <summary>The angles in degrees about each axis; 360 is a whole turn.</summary>
    Turn,

    /// <summary>The opacity of the group, the graphic or the sprite on the object: the x of the goal.</summary>
    Fade,
}

/// <summary>A movement that content describes. It starts with its object, or when code says so.</summary>
public sealed class TweenAnimation : Behaviour
{
    [Authored] TweenKind _kind = TweenKind.Scale;
    [Authored] Vector3 _to = Vector3.One;
    [Authored] float _seconds = 1, _delay;
    [Authored] Ease _ease = Ease.Unset;
    [Authored] int _loops = 1;
    [Authored] LoopKind _loopKind = LoopKind.Restart;
    [Authored] bool _isUnscaled = false, _playsOnStart = true;
    Tween? _tween;

    /// <summary>Seconds before it moves. Another value counts from the next start on.</summary>
    public float Delay { get => _delay; set => _delay = value; }

    public bool IsPlaying => _tween is { IsPlaying: true };

    /// <summary>Moves once more from where it began the first time, after the delay.</summary>
    public void Restart()
    {
        _tween ??= Make();
        _tween.SetDelay(_delay).Restart();
    }

    public void Play() => (_tween ??= Make()).Play();

    public void Pause() => _tween?.Pause();

    protected internal override void OnStart()
    {
        if (_playsOnStart && _tween == null)
            Play();   // else code was here first
    }

    protected internal override void OnDestroy() => _tween?.Kill();

    Tween Make() => Change().SetTarget(this).SetEase(_ease).SetDelay(_delay).SetLoops(_loops, _loopKind).SetUnscaled(_isUnscaled);

    Tween Change()
    {
        switch (_kind)
        {
            case TweenKind.Scale:
                return Tween.Vector(() => Transform.LocalScale, v => Transform.LocalScale = v, _to, _seconds);
            case TweenKind.Move when Transform is RectTransform area:
                return Tween.Vector(() => area.AnchoredPosition, v => area.AnchoredPosition = v, new Vector2(_to.X, _to.Y), _seconds);
            case TweenKind.Move:
                return Tween.Vector(() => Transform.LocalPosition, v => Transform.LocalPosition = v, _to, _seconds);
            case TweenKind.Turn:
                return Tween.Vector(() => Transform.LocalAngles, v => Transform.LocalAngles = v, _to, _seconds);
            default:
                return Tween.Float(GetAlpha, SetAlpha, _to.X, _seconds);
        }
    }

    float GetAlpha() => Get<CanvasGroup>()?.Alpha ?? Get<Graphic>()?.Color.A ?? Get<Renderer>()?.Color.A ?? 1;

    void SetAlpha(float alpha)
    {
        if (Get<CanvasGroup>() is { } group)
            group.Alpha = alpha;
        else if (Get<Graphic>() is { } graphic)
            graphic.Color = graphic.Color.WithAlpha(alpha);
        else if (Get<Renderer>() is { } renderer)
            renderer.Color = renderer.Color.WithAlpha(alpha);
    }
}
