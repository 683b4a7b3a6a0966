using Binding;
using SVCore;

namespace Game.Events;

/// <summary>Explains the running collectable event in three pictures.</summary>
public sealed class UICollectableEventHelpContext : BaseUIContext
{
    readonly EnumProperty<CompetitiveEventKind> _collectable = new();

    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (!IsStatesBusy)
            GoBack();
    }

    protected override void OnShadowClicked()
    {
        base.OnShadowClicked();
        Close();
    }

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
