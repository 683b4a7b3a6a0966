using Engine;
using Game.Clients;

namespace Varnholt.Tools.FloatingHints;

/// <summary>A half of a <see cref="DoubleWishBubble"/>, which shows what one guest wants.</summary>
public interface ISubWishBubbleView
{
    /// <summary>Raised with the index of the half when it is tapped.</summary>
    event Action<int>? Clicked;

    ISubWishBubbleView SetBaseColor(Color color);

    ISubWishBubbleView SetFillColor(Color color);

    ISubWishBubbleView SetPhase(float phase);

    ISubWishBubbleView SetOngoings(bool isPink, bool isBlue, bool instant);

    ISubWishBubbleView SetStage(PatiencePhase stage, PatiencePhase next, bool instant);

    ISubWishBubbleView SetSprites(Sprite? first, Sprite? second);

    ISubWishBubbleView SetVip(bool isVip);

    Transform? GetPinkCenterTransform();

    ISubWishBubbleView PlayTimeoutAnimation();

    ISubWishBubbleView PlayClickAnimation();
}
