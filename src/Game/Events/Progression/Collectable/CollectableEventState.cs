using SVCore;

namespace Game.Events;

/// <summary>The player looks at the like hunt.</summary>
public sealed class CollectableEventState : BaseState
{
    protected override void OnPreload() => Preload<UICollectableEventContext>();

    protected override void OnActivate() => Activate<UICollectableEventContext>();

    protected override void OnDeactivate() => Deactivate<UICollectableEventContext>();
}
