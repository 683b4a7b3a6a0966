using Binding;
using SVCore;

namespace Game.Events;

/// <summary>Explains the like hunt.</summary>
public sealed class UICollectableEventHelpContext : EventHelpContext
{
    [InjectMark] readonly CollectableEventsModel _model = null!;

    readonly EnumProperty<CompetitiveEventKind> _collectable = new();

    protected override void OnActivate()
    {
        base.OnActivate();
        if (_model.Season.Value.Config is { } running)
            _collectable.Value = running.EventType;
    }
}

/// <summary>The player reads the rules of the like hunt.</summary>
public sealed class CollectableEventHelpState : WindowState<UICollectableEventHelpContext>;
