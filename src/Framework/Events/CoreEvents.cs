namespace SVCore;

/// <summary>
/// The events that the framework announces to everybody. The start of the engine happens only once, so later subscribers are told at once:
/// windows that are made in the middle of the game start like those that were there from the beginning.
/// </summary>
public sealed class CoreEvents
{
    public readonly NamedEvent OnGameEngineInitialize = new("Core.OnGameEngineInitialize");
    public readonly NamedEvent OnGameEngineStart = new("Core.OnGameEngineStart");
    public readonly NamedEvent OnGameEngineStop = new("Core.OnGameEngineStop");
    public readonly NamedEvent OnGameLoaded = new("Core.OnGameLoaded");
    public readonly NamedEvent OnButtonClicked = new("Core.OnButtonClicked");
    public readonly NamedEvent OnWindowOpened = new("Core.OnWindowOpened");
    public readonly NamedEvent OnWindowClosed = new("Core.OnWindowClosed");

    /// <summary>A reward has flown to its place in the interface.</summary>
    public readonly NamedEvent OnUIParticleArrived = new("Core.OnUIParticleArrived");

    public readonly NamedEvent OnIAPBoughtListChanged = new("Core.OnIAPBoughtListChanged");
    public readonly EventChannel<CoreEventArgs.StateSwitchArgs> OnGameStateBeginSwitch = new("Core.OnGameStateBeginSwitch");
    public readonly EventChannel<CoreEventArgs.StateSwitchArgs> OnGameStateSwitched = new("Core.OnGameStateSwitched");
    public readonly EventChannel<CoreEventArgs.ResolutionArgs> OnScreenResolutionSwitched = new("Core.OnScreenResolutionSwitched");
    public readonly NamedEvent OnScreenSafeZoneChanged = new("Core.OnScreenSafeZoneChanged");

    public CoreEvents()
    {
        TellLateSubscribers(OnGameEngineInitialize);
        TellLateSubscribers(OnGameEngineStart);
        OnGameEngineStop.PreChannel.AddListener(() =>
        {
            OnGameEngineStart.TellsLateSubscribers = false;
            OnGameEngineInitialize.TellsLateSubscribers = false;
        }, EventSubscribeFlags.SetOrderFirst);
    }

    /// <summary>Once the event has happened, lets it be told to later subscribers at once.</summary>
    internal static void TellLateSubscribers(NamedEvent started) => started.PreChannel.AddListener(() =>
    {
        started.TellsLateSubscribers = true;
        return true;
    }, EventSubscribeFlags.SetOrderFirst);
}
