using Engine;
using Varnholt.Tools.FloatingHints;

namespace Game.Clients;

/// <summary>Shows the order of one seat in its half of a table's bubble.</summary>
sealed class CompositeWishBubbleState
{
    WishStep? _wish, _shownWish;
    float _shownSuccessRate;
    bool _isPatienceShown, _isTimeoutSeen;
    ISubWishBubbleView? _half;

    /// <summary>True while the guest on this seat waits for something that he has ordered.</summary>
    public bool ShouldShow =>
        _wish is OrderWishStep { State: WishStep.WishState.Process, OwnsTimer: true, PatienceTimer: { IsPaused: false } };

    public void Attach(ISubWishBubbleView half)
    {
        _half = half;
        _shownWish = null;
        _isTimeoutSeen = false;
        _isPatienceShown = false;
        half.SetSprites(null, null).SetVip(false);
    }

    public void Detach() => _half = null;

    public void SetWish(WishStep? wish)
    {
        _wish = wish;
        _isTimeoutSeen = false;
    }

    public void Update(Color[] colorTiers)
    {
        if (_half is not { } half)
            return;
        if (!_isTimeoutSeen)
        {
            _isTimeoutSeen = true;
            if (_shownWish?.Result is { ServiceInfo.TimedOut: true })
                half.PlayTimeoutAnimation();
        }
        if (!ShouldShow)
            return;
        var order = (OrderWishStep)_wish!;
        if (order != _shownWish || order.SuccessRate != _shownSuccessRate)
        {
            _shownWish = order;
            _shownSuccessRate = order.SuccessRate;
            ShowItems(order, half).Forget();
        }
        var look = PatienceLook.Of(order.PatienceTimer!, colorTiers);
        var instant = !_isPatienceShown;
        _isPatienceShown = true;
        half.SetStage(look.Stage, look.NextStage, instant)
            .SetOngoings(look.IsPinkOngoing, look.IsBlueOngoing, instant)
            .SetBaseColor(look.Base)
            .SetFillColor(look.Fill)
            .SetPhase(look.Phase);
    }

    async Task ShowItems(OrderWishStep order, ISubWishBubbleView half)
    {
        var served = order.SuccessRate;
        var (first, second) = await WishIcons.Load(order);
        if (_half == half && _shownWish == order && order.SuccessRate == served)
            half.SetSprites(first, second);
    }
}
