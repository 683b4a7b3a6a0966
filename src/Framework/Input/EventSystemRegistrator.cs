using Engine;

namespace SVCore;

/// <summary>Makes the event system beside it known to the input manager, which then knows when a pointer is over the interface.</summary>
[Requires(typeof(EventSystem))]
public sealed class EventSystemRegistrator : Behaviour
{
    EventSystem? _registered;

    protected override void OnEnable() => CoreHub.Events.OnGameEngineInitialize.AddListener(Register);

    protected override void OnDisable()
    {
        CoreHub.Events.OnGameEngineInitialize.RemoveListener(Register);
        Unregister();
    }

    bool Register()
    {
        Unregister();
        _registered = Get<EventSystem>();
        if (_registered != null)
            KnownSystems?.Add(_registered);
        return true;
    }

    void Unregister()
    {
        if (_registered != null)
            KnownSystems?.Remove(_registered);
        _registered = null;
    }

    // Null when the game ends and its root has gone before.
    static HashSet<EventSystem>? KnownSystems => CoreHub.Core.IsAlive() ? CoreHub.Input?.EventSystems : null;
}
