using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>What is seen of a machine, with the places for what is ready.</summary>
public sealed class ProductionMachineView : AnimatedViewBase
{
    static readonly int _isWorkingId = Animator.Hash("IsWorking");

    public Transform? PointerPosition, HintPosition, WaiterPosition, WaiterQueuePoint;
    public ParticleSystem? ProduceFx;

    /// <summary>Heard when something is ready.</summary>
    public EventReference ProduceSound;

    readonly ReactiveValue<bool> _isWorking = new();

    public IReadOnlyReactiveValue<bool> IsWorking => _isWorking;

    /// <summary>All that its template has, in that order.</summary>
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

    /// <summary>A lesson taps it for the player.</summary>
    public void SimulateClick() => CastBegin(0, 0, 0);

    protected override void OnWake() => SlotRenderers = [.. GetAllInChildren<ReadyPlace>(includeInactive: true)];
}
