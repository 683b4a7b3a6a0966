using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>The visible part of a machine, with the places for what is ready.</summary>
public sealed class ProductionMachineView : AnimatedViewBase
{
    static readonly int _isWorkingId = Animator.Hash("IsWorking");

    public Transform? PointerPosition, HintPosition, WaiterPosition, WaiterQueuePoint;
    public ParticleSystem? ProduceFx;

    /// <summary>The sound when an item is ready.</summary>
    public EventReference ProduceSound;

    readonly ReactiveValue<bool> _isWorking = new();

    public IReadOnlyReactiveValue<bool> IsWorking => _isWorking;

    /// <summary>The places for what is ready, in the order of the template.</summary>
    public IReadOnlyList<ReadyPlace> SlotRenderers { get; private set; } = [];

    internal override IEnumerable<Transform?> StandingPoints => [WaiterPosition];

    public void SetWorking(bool isWorking)
    {
        _isWorking.Value = isWorking;
        Animator?.SetBool(_isWorkingId, isWorking);
    }

    public void PlayProduceEffect()
    {
        ProduceFx?.Play();
        if (ProduceSound.IsSet)
            SoundController.Instance?.Play2DSound(ProduceSound);
    }

    /// <summary>Taps the machine for the player, as some lessons do.</summary>
    public void SimulateClick() => CastBegin(0, 0, 0);

    protected override void OnWake() => SlotRenderers = [.. GetAllInChildren<ReadyPlace>(includeInactive: true)];
}
