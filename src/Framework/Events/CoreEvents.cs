namespace SVCore;

/// <summary>
/// What the framework announces to everybody. The start of the engine happens once; who subscribes to it later
/// is told at once, so that a window made in the middle of the game starts like one that was there from the beginning.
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
            (OnGameEngineStart.TellsLateSubscribers, OnGameEngineInitialize.TellsLateSubscribers) = (false, false);
        }, EventSubscribeFlags.SetOrderFirst);
    }

    /// <summary>From the first event on, whoever subscribes is called at once.</summary>
    internal static void TellLateSubscribers(NamedEvent started) => started.PreChannel.AddListener(() =>
    {
        started.TellsLateSubscribers = true;
        return true;
    }, EventSubscribeFlags.SetOrderFirst);
}
