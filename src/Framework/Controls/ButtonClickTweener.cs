using System.Linq;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Makes a button give way under the finger: it shrinks and darkens a little, and springs back when let go. When it may not answer yet, it
/// shakes.
/// </summary>
public sealed class ButtonClickTweener : Behaviour, IButtonStateListener, IEarlyPressHandler
{
    const float PressSeconds = 0.06f;
    const float ReleaseSeconds = 0.7f;
    const float PressedScale = 0.85f;
    const float Elasticity = 1.15f;
    const float DimFactor = 0.9f;
    const float ShakeSeconds = 0.35f, ShakeDegrees = 2.5f;
    const int ShakesASecond = 16;

    /// <summary>A picture with its own colour, and the colour that this class has given to it.</summary>
    struct Dimmed(Component target)
    {
        public readonly Component Target = target;
        public Color Base = ColorOf(target), Applied = ColorOf(target);
    }

    /// <summary>The object that shrinks; usually the button itself.</summary>
    public Transform? TweenRoot;

    /// <summary>True darkens every picture on the object and below it, in addition to the listed ones.</summary>
    public bool DimAllGraphics = true;

    public Graphic[] GraphicsToDim = [];
    public SpriteRenderer[] SpritesToDim = [];

    readonly EditableSequence _sequence = new();
    ButtonVisualState _lastState;
    Vector3 _baseScale;
    Tween? _shake;
    Dimmed[] _dimmed = [];

    protected override void OnWake()
    {
        TweenRoot ??= Transform;
        _baseScale = TweenRoot.LocalScale;
        var targets = new HashSet<Component>([.. GraphicsToDim, .. SpritesToDim]);
        if (DimAllGraphics)
        {
            targets.UnionWith(GetAllInChildren<Graphic>(includeInactive: true));
            targets.UnionWith(GetAllInChildren<SpriteRenderer>(includeInactive: true));
        }
        _dimmed = [.. targets.Select(static t => new Dimmed(t))];
    }

    protected override void OnDestroy()
    {
        _sequence.Stop();
        _shake?.Kill();
    }

    public void OnEarlyPress()
    {
        _shake?.Kill(complete: true);
        _shake = TweenRoot?.ShakeRotation(new(0, 0, ShakeDegrees), ShakeSeconds, ShakesASecond, randomness: 0).SetUnscaled();
    }

    /// <summary>Moves the button as if it was pressed and let go, for clicks that no pointer has made.</summary>
    public void Click()
    {
        OnButtonStateChanged(ButtonVisualState.Pressed, false);
        OnButtonStateChanged(ButtonVisualState.Normal, false);
    }

    public void OnButtonStateChanged(ButtonVisualState state, bool instant)
    {
        if (state == _lastState || TweenRoot == null)
            return;
        if (state == ButtonVisualState.Pressed)
        {
            TakeNewColors();
            _sequence.Set(Animate(_baseScale * PressedScale, PressSeconds, Ease.Linear, 1, DimFactor, PressSeconds));
        }
        else if (_lastState == ButtonVisualState.Pressed)
        {
            _sequence.Append(Animate(_baseScale, ReleaseSeconds, Ease.OutElastic, DimFactor, 1, ReleaseSeconds / 2));
        }
        _lastState = state;
    }

    Sequence Animate(Vector3 scale, float seconds, Ease ease, float dimFrom, float dimTo, float dimSeconds)
    {
        var sequence = _sequence.CreateSubSequence();
        sequence.SetUnscaled();
        sequence.Append(TweenRoot!.ScaleTo(scale, seconds).SetEase(ease, Elasticity));
        if (_dimmed.Length > 0)
            sequence.Join(Tween.Float(dimFrom, dimTo, dimSeconds, Dim));
        return sequence;
    }

    void Dim(float factor)
    {
        for (var i = 0; i < _dimmed.Length; i++)
        {
            ref var d = ref _dimmed[i];
            if (!d.Target.IsAlive())
                continue;
            var now = ColorOf(d.Target);
            if (now != d.Applied)
                d.Base = now;   // somebody else has given it a new colour
            d.Applied = new(d.Base.R * factor, d.Base.G * factor, d.Base.B * factor, d.Base.A);
            SetColor(d.Target, d.Applied);
        }
    }

    void TakeNewColors()
    {
        for (var i = 0; i < _dimmed.Length; i++)
        {
            ref var d = ref _dimmed[i];
            if (!d.Target.IsAlive())
                continue;
            var now = ColorOf(d.Target);
            if (now == d.Applied)
                SetColor(d.Target, d.Base);
            else
                d.Base = now;
        }
    }

    static Color ColorOf(Component target) => target switch
    {
        Graphic graphic => graphic.Color,
        SpriteRenderer sprite => sprite.Color,
        _ => throw new ArgumentException($"A {target.GetType().Name} has no colour."),
    };

    static void SetColor(Component target, Color color)
    {
        if (target is Graphic graphic)
            graphic.Color = color;
        else if (target is SpriteRenderer sprite)
            sprite.Color = color;
        else
            throw new ArgumentException($"A {target.GetType().Name} has no colour.");
    }
}
