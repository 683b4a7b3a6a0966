using Engine;
using SVCore;

namespace Game.Equipment;

public sealed class ToiletView : LineView, IHintPointSource
{
    /// <inheritdoc cref="VendingMachineView.PointerPosition"/>
    public Transform? HintPosition;

    /// <summary>Where a guest stands inside, and where the waiter cleans.</summary>
    public Transform? UsePoint, CleanPoint;

    public EventReference CleaningSound, OpenSound, CloseSound;

    readonly SoundInstanceGroup _sounds = new();
    SoundInstance? _cleaning;

    public Transform? GetHintPoint() => HintPosition;

    public void SetCleaning(bool isOn)
    {
        if (isOn && CleaningSound.IsSet)
            (_cleaning ??= _sounds.CreateInstance(CleaningSound))?.Start();
        else
            _cleaning?.Stop(StopMode.Immediate);
    }

    protected override void OnDestroy() => _sounds.Dispose();
}
