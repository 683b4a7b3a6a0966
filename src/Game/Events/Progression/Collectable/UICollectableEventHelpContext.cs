using Binding;
using SVCore;

namespace Game.Events;

/// <summary>Explains the running collectable event.</summary>
public sealed class UICollectableEventHelpContext : EventHelpContext
{
    readonly EnumProperty<CompetitiveEventKind> _collectable = new();

    protected override void OnActivate()
    {
        base.OnActivate();
        if (CoreHub.Models.Get<CollectableEventsModel>().Season.Value.Config is { } running)
            _collectable.Value = running.EventType;
    }
}

public sealed class CollectableEventHelpState : BaseState
{
    protected override void OnPreload() => Preload<UICollectableEventHelpContext>();

    protected override void OnActivate() => Activate<UICollectableEventHelpContext>();

    protected override void OnDeactivate() => Deactivate<UICollectableEventHelpContext>();
}
