using SVCore;

namespace Game.Events;

/// <summary>The window of the collectable event lies over the menu.</summary>
public sealed class CollectableEventState : BaseState
{
    protected override void OnPreload() => Preload<UICollectableEventContext>();

    protected override void OnActivate() => Activate<UICollectableEventContext>();

    protected override void OnDeactivate() => Deactivate<UICollectableEventContext>();
}
