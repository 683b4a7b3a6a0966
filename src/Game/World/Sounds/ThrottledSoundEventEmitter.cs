using Engine;
using SVCore;

namespace Game.World;

/// <summary>The moments at which a sound of the room can begin or end.</summary>
public enum SoundTrigger
{
    None,
    ObjectStart,
    ObjectDestroy,
    ObjectEnable,
    ObjectDisable,

    /// <summary>Somebody comes into the collider of the object.</summary>
    TriggerEnter,
    TriggerExit,
    PointerEnter,
    PointerExit,
    PointerDown,
    PointerUp,
}

/// <summary>Plays a sound when something happens to its object, but only once for what happens nearly together.</summary>
public sealed class ThrottledSoundEventEmitter : Behaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler
{
    public SoundTrigger PlayEvent;
    public SoundTrigger StopEvent;

    /// <summary>The moment that takes back a sound which has not begun yet.</summary>
    public SoundTrigger CancelEvent;
    public EventReference EventReference;

    /// <summary>How many frames the sound waits for the last of several moments.</summary>
    public int FramesToThrottle = 1;
    public bool AllowFadeout = true;

    EventInstance _sound;
    int _newest;   // the number of the moment that may still be heard

    protected override void OnWake()
    {
        _sound = SoundController.Instance?.CreateSoundEvent(EventReference) ?? default;
        if (Get<Collider>() is not { } area)
            return;
        area.Entered += _ => Handle(SoundTrigger.TriggerEnter);
        area.Left += _ => Handle(SoundTrigger.TriggerExit);
    }

    void Handle(SoundTrigger trigger)
    {
        if (trigger == PlayEvent)
        {
            PlaySoonAsync(++_newest).Forget();
            return;
        }
        if (trigger == CancelEvent)
            _newest++;
        if (trigger == StopEvent && _sound.IsValid)
            _sound.Stop(AllowFadeout ? StopMode.AllowFadeout : StopMode.Immediate);
    }

    async Task PlaySoonAsync(int number)
    {
        await Wait.Frames(FramesToThrottle);
        if (number == _newest && _sound.IsValid)
            _sound.Start();
    }

    protected override void OnStart() => Handle(SoundTrigger.ObjectStart);

    protected override void OnEnable() => Handle(SoundTrigger.ObjectEnable);

    protected override void OnDisable() => Handle(SoundTrigger.ObjectDisable);

    public void OnPointerEnter(PointerEvent e) => Handle(SoundTrigger.PointerEnter);

    public void OnPointerExit(PointerEvent e) => Handle(SoundTrigger.PointerExit);

    public void OnPointerDown(PointerEvent e) => Handle(SoundTrigger.PointerDown);

    public void OnPointerUp(PointerEvent e) => Handle(SoundTrigger.PointerUp);

    protected override void OnDestroy()
    {
        Handle(SoundTrigger.ObjectDestroy);
        _newest++;
        SoundEventTools.StopAndRelease(ref _sound, immediately: false);
    }
}
