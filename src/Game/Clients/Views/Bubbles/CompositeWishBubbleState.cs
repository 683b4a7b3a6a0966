using Engine;
using Varnholt.Tools.FloatingHints;

namespace Game.Clients;

/// <summary>What a table's bubble shows of one seat.</summary>
sealed class CompositeWishBubbleState
{
    WishStep? _wish, _shownWish;
    float _shownSuccessRate;
    bool _isPatienceShown, _isTimeoutSeen;
    ISubWishBubbleView? _half;

    /// <summary>The guest there waits for something that he has ordered.</summary>
    public bool ShouldShow => _wish is OrderWishStep { State: WishStep.WishState.Process, OwnsTimer: true, PatienceTimer: { IsPaused: false } };

    public void Attach(ISubWishBubbleView half)
    {
        (_half, _shownWish, _isTimeoutSeen, _isPatienceShown) = (half, null, false, false);
        half.SetSprites(null, null).SetVip(false);
    }

    public void Detach() => _half = null;

    public void SetWish(WishStep? wish) => (_wish, _isTimeoutSeen) = (wish, false);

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
            (_shownWish, _shownSuccessRate) = (order, order.SuccessRate);
            ShowItems(order, half).Forget();
        }
        var look = PatienceLook.Of(order.PatienceTimer!, colorTiers);
        half.SetStage(look.Stage, look.NextStage, !_isPatienceShown).SetOngoings(look.IsPinkOngoing, look.IsBlueOngoing, !_isPatienceShown)
            .SetBaseColor(look.Base).SetFillColor(look.Fill).SetPhase(look.Phase);
        _isPatienceShown = true;
    }

    async Task ShowItems(OrderWishStep order, ISubWishBubbleView half)
    {
        var served = order.SuccessRate;
        var (first, second) = await WishIcons.Load(order);
        if (_half == half && _shownWish == order && order.SuccessRate == served)
            half.SetSprites(first, second);
    }
}
