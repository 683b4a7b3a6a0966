using Engine;
using Game.World;

namespace Game.Clients;

/// <summary>Lets a guest be tapped like the bubble over him. Without a bubble the tap goes to what stands behind him.</summary>
public sealed class TappableFigure : Behaviour, IRayBeginReceiver
{
    [Authored] WishBubbleView _wishView = null!;

    public bool CastBegin(int fingerId, float x, float y) => _wishView.Tap();
}
