using Engine;

namespace Game.Clients;

/// <summary>Shows the orders of both guests of a table in one bubble. So far it leaves that to the guests.</summary>
public sealed class CompositeWishBubbleController : Behaviour
{
    readonly ReactiveValue<bool> _isVisible = new();
    readonly Emitter<int> _clicked = new();

    /// <summary>The guests need not show their orders themselves.</summary>
    public IReadOnlyReactiveValue<bool> IsVisible => _isVisible;

    /// <summary>With the seat whose half was tapped.</summary>
    public IObservable<int> Clicked => _clicked;

    public void SetWish(int seat, WishStep? wish) { }

    /// <param name="seat">-1 for the whole bubble.</param>
    public void PlayClickAnimation(int seat) { }
}
