using System.Reactive;
using Engine;
using Game.World;
using SVCore;

namespace Game.Equipment;

public sealed class VendingViewPlacement() : LinePlacement<VendingMachineView>("Vending Click"), IFingerTarget
{
    static readonly int _produce = Animator.Hash("Produce");

    public VendingKind VersionCode;

    public override EquipmentType Code => VersionCode.ToEquipmentCode();

    Transform IFingerTarget.FingerPoint => View.Value?.PointerPosition ?? Transform;

    /// <summary>Shows what happens at the machine, until somebody else binds it.</summary>
    public IDisposable BindData(IObservable<Unit> produced, IObservable<Unit> won, IObservable<Unit> lost)
    {
        var binding = Bind(won, lost);
        binding.Add(produced.Subscribe(_ =>
        {
            Pulse(_produce);
            if (View.Value is { ProduceSound.IsSet: true } view)
                SoundController.Instance?.Play2DSound(view.ProduceSound);
        }));
        return binding;
    }
}
