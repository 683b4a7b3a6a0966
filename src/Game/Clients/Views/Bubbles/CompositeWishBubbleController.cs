using Engine;
using Game.Equipment;
using SVCore;
using Varnholt.Tools.FloatingHints;

namespace Game.Clients;

/// <summary>Shows the orders of both guests of a table in one bubble, while both have one. One guest alone shows his own.</summary>
public sealed class CompositeWishBubbleController : Behaviour, IHintSource
{
    const int PoolCount = 16;

    /// <summary>The template of the bubble that two guests share; without it each of them shows his own order.</summary>
    public DoubleWishBubble? BubbleTemplate;

    /// <inheritdoc cref="WishBubbleView.ColorTiers"/>
    public Color[] ColorTiers = PatienceLook.DefaultTiers;

    readonly ReactiveValue<bool> _isVisible = new();
    readonly ReactiveValue<Transform?> _bubbleTransform = new();
    readonly Emitter<int> _clicked = new();
    readonly CompositeWishBubbleState[] _seats = [new(), new()];
    HangingBubble<DoubleWishBubble> _bubble = null!;

    /// <summary>True while the bubble hangs there, and the guests need not show their orders themselves.</summary>
    public IReadOnlyReactiveValue<bool> IsVisible => _isVisible;

    /// <summary>The middle of the bubble, or the place where it would hang.</summary>
    public IReadOnlyReactiveValue<Transform?> BubbleTransform => _bubbleTransform;

    /// <summary>Tells the seat whose half of the bubble was tapped.</summary>
    public IObservable<int> Clicked => _clicked;

    public void SetWish(int seat, WishStep? wish) => _seats[seat].SetWish(wish);

    /// <param name="seat">-1 for the whole bubble.</param>
    public void PlayClickAnimation(int seat) => _bubble.Shown?.PlayClickAnimation(HalfOf(seat));

    void IHintSource.PrepareHints() => PlacementHints.Of(BubbleTemplate, PoolCount);

    protected override void OnWake()
    {
        _bubble = new(Transform);
        _bubbleTransform.Value = Transform;
    }

    protected override void OnUpdate()
    {
        foreach (var seat in _seats)
            seat.Update(ColorTiers);
        if (_seats[0].ShouldShow && _seats[1].ShouldShow)
            Show();
        else
            Hide();
    }

    /// <summary>The half of the bubble for a seat, or the seat for a half: at a mirrored table the two are exchanged.</summary>
    int HalfOf(int seat) => seat < 0 || Transform.WorldScale.X > 0 ? seat : 1 - seat;

    void Show()
    {
        if (_bubble.IsLeaving || BubbleTemplate == null)
            return;
        if (_bubble.Shown == null)
            Attach();
        _isVisible.Value = _bubble.Shown != null;
    }

    void Attach()
    {
        if (_bubble.Show(BubbleTemplate!, PoolCount) is not { } bubble)
            return;
        for (var i = 0; i < _seats.Length; i++)
        {
            var half = bubble.GetSubWish(HalfOf(i));
            half.Clicked += ProcessClick;
            _seats[i].Attach(half);
        }
        bubble.OnReleasing += _ => Detach(bubble);
        _bubbleTransform.Value = bubble.GetCenterTransform() ?? Transform;
    }

    void Detach(DoubleWishBubble bubble)
    {
        for (var i = 0; i < _seats.Length; i++)
        {
            bubble.GetSubWish(i).Clicked -= ProcessClick;
            _seats[i].Detach();
        }
    }

    void ProcessClick(int half)
    {
        SoundController.Instance?.PlayUISound(UISoundType.MouseClick);
        _clicked.OnNext(HalfOf(half));
    }

    void Hide()
    {
        _isVisible.Value = false;
        _bubbleTransform.Value = Transform;
        _bubble.Hide();
    }

    protected override void OnDestroy()
    {
        if (_bubble is { Shown: { } bubble } && bubble.IsAlive())
            Detach(bubble);
        _bubble?.Remove();
    }
}
