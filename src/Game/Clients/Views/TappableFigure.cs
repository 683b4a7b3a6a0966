using Engine;
using Game.World;

namespace Game.Clients;

/// <summary>Lets a guest be tapped like the bubble over him. While none hangs there, whatever stands behind him hears the tap.</summary>
public sealed class TappableFigure : Behaviour, IRayBeginReceiver
{
    [Authored] WishBubbleView _wishView = null!;

    public bool CastBegin(int fingerId, float x, float y) => _wishView.Tap();
}
