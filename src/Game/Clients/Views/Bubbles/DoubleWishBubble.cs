using System.Reactive.Disposables;
using Binding;
using Engine;
using Game.Clients;
using Game.Equipment;
using SVCore;

namespace Varnholt.Tools.FloatingHints;

/// <summary>A bubble that shows side by side what the two guests of a table want.</summary>
public sealed class DoubleWishBubble : UIFloatingHint, IRaycastFilter
{
    readonly NestedProperties<WishModel> _wish1 = new(), _wish2 = new();
    readonly BoolProperty _isTimeout = new();
    readonly TransformProperty _centerTransform = new();

    public ISubWishBubbleView GetSubWish(int index) => HalfOf(index);

    public Transform? GetCenterTransform() => _centerTransform.Value;

    /// <param name="index">Which half answers the tap, 0 or 1; below 0 the whole bubble does.</param>
    public void PlayClickAnimation(int index)
    {
        if (index < 0)
            PlacementTweens.PlayClickBounce(Transform);
        else
            HalfOf(index).PlayClickAnimation();
    }

    public void InitializeSubWishes()
    {
        for (var i = 0; i < 2; i++)
        {
            HalfOf(i).Initialize(i);
            HalfOf(i).Timeout += () => _isTimeout.Value = true;
        }
    }

    public void Reset()
    {
        _isTimeout.Value = false;
        _wish1.Value.Reset();
        _wish2.Value.Reset();
    }

    WishModel HalfOf(int index) => index switch
    {
        0 => _wish1.Value,
        1 => _wish2.Value,
        _ => throw new ArgumentOutOfRangeException(nameof(index)),
    };

    protected override void OnWake()
    {
        base.OnWake();
        InitializeSubWishes();
    }

    /// <summary>True until the bubble goes: then a tap is for what stands behind it.</summary>
    bool IRaycastFilter.IsRaycastLocationValid(Vector2 screenPosition, Camera? camera) => !IsReleased;

    protected override void OnEnable() => Reset();

    protected override void OnUpdate()
    {
        _wish1.Value.Advance(Time.Delta);
        _wish2.Value.Advance(Time.Delta);
    }

    protected override void OnDestroy()
    {
        Tween.Kill(Transform);
        _wish1.Value.Dispose();
        _wish2.Value.Dispose();
    }

    sealed class WishModel : NestedPropertiesData, ISubWishBubbleView, IDisposable
    {
        const float TimeoutDelay = 0.2f;        // seconds
        const float ClickStrength = 3;

        readonly SpriteProperty _sprite1 = new(), _sprite2 = new();
        readonly ColorProperty _baseColor = new(), _fillColor = new();
        readonly FloatProperty _phase = new();
        readonly EnumProperty<PatiencePhase> _stage = new(), _nextStage = new();
        readonly BoolProperty _isVip = new(), _isTimeout = new(), _isTimeoutDelayed = new(), _blueOngoing = new(), _pinkOngoing = new();
        readonly TransformProperty _pinkCenterTransform = new(), _baseTransform = new();
        readonly CommandProperty _click = new();
        readonly SerialDisposable _subscription = new();
        float _sinceTimeout;

        public event Action<int>? Clicked;

        public event Action? Timeout;

        public void Initialize(int index) => _subscription.Disposable = _click.Subscribe(_ => Clicked?.Invoke(index));

        public void Reset()
        {
            _isTimeout.Value = _isTimeoutDelayed.Value = false;
            _sinceTimeout = 0;
        }

        public void Advance(float seconds)
        {
            if (!_isTimeout.Value || _isTimeoutDelayed.Value)
                return;
            _sinceTimeout += seconds;
            _isTimeoutDelayed.Value = _sinceTimeout >= TimeoutDelay;
        }

        public ISubWishBubbleView SetBaseColor(Color color)
        {
            _baseColor.Value = color;
            return this;
        }

        public ISubWishBubbleView SetFillColor(Color color)
        {
            _fillColor.Value = color;
            return this;
        }

        public ISubWishBubbleView SetPhase(float phase)
        {
            _phase.Value = phase;
            return this;
        }

        public ISubWishBubbleView SetOngoings(bool isPink, bool isBlue, bool instant)
        {
            _pinkOngoing.SetValue(isPink, instant);
            _blueOngoing.SetValue(isBlue, instant);
            return this;
        }

        public ISubWishBubbleView SetStage(PatiencePhase stage, PatiencePhase next, bool instant)
        {
            _stage.SetValue(stage, instant);
            _nextStage.SetValue(next, instant);
            return this;
        }

        public ISubWishBubbleView SetSprites(Sprite? first, Sprite? second)
        {
            _sprite1.Value = first;
            _sprite2.Value = second;
            return this;
        }

        public ISubWishBubbleView SetVip(bool isVip)
        {
            _isVip.Value = isVip;
            return this;
        }

        public Transform? GetPinkCenterTransform() => _pinkCenterTransform.Value;

        public ISubWishBubbleView PlayTimeoutAnimation()
        {
            _isTimeout.Value = true;
            Timeout?.Invoke();
            return this;
        }

        public ISubWishBubbleView PlayClickAnimation()
        {
            if (_baseTransform.Value is { } half)
                PlacementTweens.PlayClickBounce(half, ClickStrength);
            return this;
        }

        public void Dispose()
        {
            _subscription.Dispose();
            if (_baseTransform.Value is { } half)
                Tween.Kill(half);
        }
    }
}
