using Engine;
using Game.Clients;

namespace Varnholt.Tools.FloatingHints;

/// <summary>One half of a <see cref="DoubleWishBubble"/>.</summary>
public interface ISubWishBubbleView
{
    /// <summary>With the index of the half.</summary>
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
