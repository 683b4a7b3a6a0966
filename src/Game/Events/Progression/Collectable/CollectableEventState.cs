using SVCore;

namespace Game.Events;

/// <summary>The player looks at the like hunt.</summary>
public sealed class CollectableEventState : WindowState<UICollectableEventContext>;
